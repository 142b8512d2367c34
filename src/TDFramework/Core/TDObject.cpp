/*
 * Takes a destroyed object out of the frame loop, if there still is a manager.
 */
#include "TDFramework/Core/TDObject.h"

#include "TDFramework/Core/TDObjectManager.h"

namespace TD {

DESCRIBE(TDObject) {}

void TDObject::OnDestroy() {
  if (TDObjectManager* manager = TDObjectManager::Instance()) manager->RemoveObject(this);
}

}  // namespace TD
