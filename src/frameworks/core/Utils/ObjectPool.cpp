#include "frameworks/core/Utils/ObjectPool.h"

namespace Orvo {

DESCRIBE(SorvaniObjectPoolItem) {}
DESCRIBE(SorvaniObjectPool) {
  FIELDS(_templateItem, _transContainer);
}

void SorvaniObjectPoolItem::OnDisable() {
  if (_poolManager) _poolManager->Disable(this);
}

SorvaniObjectPoolItem* SorvaniObjectPool::Get() {
  if (!_templateItem) return nullptr;
  SorvaniObjectPoolItem* item = nullptr;
  while (!item && !_inActiveObjs.empty()) {
    item = _inActiveObjs.back();
    _inActiveObjs.pop_back();
  }
  if (!item) {
    item = QDUtils::InstantiateObject(_templateItem.Get(), _transContainer);
    item->Init(this);
    _allObjs.push_back(item);
  }
  item->_isParked = false;
  item->Owner()->SetActive(true);
  return item;
}

void SorvaniObjectPool::Disable(SorvaniObjectPoolItem* item) {
  if (!item || item->_isParked) return;
  item->_isParked = true;
  // Where only something above it was switched off, it would come back to life together with that.
  item->Owner()->SetActive(false);
  item->Owner()->SetParent(_transContainer);
  _inActiveObjs.push_back(item);
}

void SorvaniObjectPool::RemoveAll() {
  for (size_t i = 0; i < _allObjs.size(); ++i) {
    SorvaniObjectPoolItem* item = _allObjs[i];
    if (!item || !item->Owner()->IsActive()) continue;
    item->Owner()->SetActive(false);
    Disable(item);  // under an inactive parent it was never told
  }
}

}  // namespace Orvo
