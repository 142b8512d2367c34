#pragma once

#include "frameworks/core/LocalPlayerData/PlayerBase.h"

namespace Quillora {

// A saved section of the game. Its model puts itself in order when it is loaded, and is only saved again if
// that changed something.
template <class T>
class VelmoraPlayerSection : public Orvo::PlayerBase<T> {
public:
  using Orvo::PlayerBase<T>::PlayerBase;

  T& Model() { return this->_model; }
  const T& Model() const { return this->_model; }

  // Nothing was saved yet, or nothing that could be read.
  bool IsNew() const { return _isNew; }

  void Load() override {
    Orvo::PlayerBase<T>::Load();
    _isNew = this->_model.Version == 0;
    std::string loaded = engine::ToJson(this->_model);
    this->_model.Normalize();
    if (engine::ToJson(this->_model) != loaded) this->Save();
  }

private:
  bool _isNew = true;
};

}  // namespace Quillora
