#pragma once

#include "engine/base/record.h"

namespace ApplicationEnum {

enum class MaintenanceLevel : int { All = 0, Emergency = 1, Feature = 2 };

}  // namespace ApplicationEnum

// The version of the app that the server expects.
struct AppVersionResponseModel {
  RECORD((int, Major, "major"), (int, Minor, "minor"), (int, Revision, "revision"))
};

// Sent instead of an answer while the server is closed.
struct MaintenanceModel {
  RECORD((ApplicationEnum::MaintenanceLevel, Level, "type"), (std::string, FromDate, "fromDate"),
         (std::string, ToDate, "toDate"))
};

struct UserNoticesModel;

// What every answer of the game server may carry.
struct BaseDataModel {
  RECORD((std::string, SystemDate, "systemDate"), (Apart<UserNoticesModel>, UserNotice, "userNotice"),
         (std::optional<MaintenanceModel>, Maintenance, "maintenance"),
         (std::optional<AppVersionResponseModel>, AppVersion, "appVersion"))
};
extern template const wire::Fields& wire::FieldsOf<BaseDataModel>();  // made once, in base_data_model.cpp
