/*
 * Lists the fields by which the saved models are described. BASE adds those of LocalBaseModel, so
 * each of the four derived models carries Version too.
 */
#include "frameworks/core/LocalPlayerData/Models/LocalBaseModel.h"

namespace Orvo {

DESCRIBE_ENUM(LoginType, None, CustomId, Apple, Google)

DESCRIBE(LocalBaseModel) {
  FIELDS(Version);
}
DESCRIBE(CurrenciesModel) {
  BASE(LocalBaseModel);
  FIELDS(Currencies);
}
DESCRIBE(StatisticsModel) {
  BASE(LocalBaseModel);
  FIELDS(Statistics);
}
DESCRIBE(RemoteAccountModel) {
  BASE(LocalBaseModel);
  FIELDS(RemoteId, CustomId, LoginType);
}
DESCRIBE(DataVersion) {
  BASE(LocalBaseModel);
  FIELDS(Time, AppVersion);
}

}  // namespace Orvo
