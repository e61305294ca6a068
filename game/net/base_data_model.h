#pragma once

#include "engine/base/record.h"

namespace ApplicationEnum {

enum class MaintenanceLevel : int { All = 0, Emergency = 1, Feature = 2 };

}  // namespace ApplicationEnum

// The app version that the server requires.
struct AppVersionResponseModel {
  RECORD((int, Major, "major"), (int, Minor, "minor"), (int, Revision, "revision"))
};

// Replaces the answer while the server is closed for maintenance.
struct MaintenanceModel {
  RECORD((ApplicationEnum::MaintenanceLevel, Level, "type"), (std::string, FromDate, "fromDate"),
         (std::string, ToDate, "toDate"))
};

struct UserNoticesModel;

// The members that every answer of the game server can have.
struct BaseDataModel {
  RECORD((std::string, SystemDate, "systemDate"), (HeapOptional<UserNoticesModel>, UserNotice, "userNotice"),
         (std::optional<MaintenanceModel>, Maintenance, "maintenance"),
         (std::optional<AppVersionResponseModel>, AppVersion, "appVersion"))
};
extern template const wire::Fields& wire::FieldsOf<BaseDataModel>();  // instantiated in base_data_model.cpp
