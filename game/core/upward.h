// Functions that lower folders call although they belong above them. Defined in game/flow/, which knows every feature.
#pragma once
#include <optional>
#include <span>

#include "engine/base/task.h"
#include "game/core/screen.h"

struct ErrorRow;
struct MaintenanceModel;
struct Person;
struct UserResponse;
namespace TransitionEnums {
enum class TransitionTo : int;
}

// Opens a screen (game/core/screen.h), with the loading overlay until it is ready. Ignored while another one loads.
// The front screen is loaded again if `to` contains something to show.
void Go(Destination to);
// Opens a screen as soon as no other one loads, and returns when the player has left it.
Task<> StayIn(Destination to);
// Goes back: the front screen may handle it, else the covered screen is shown again, or the home screen.
void Back();
// Goes back to a covered screen and ends those above it. If it is not open, it replaces the front screen.
void ReturnTo(Destination to);
// Loads the front screen again, with the same data.
void Reload();
SceneName FrontScene();
bool IsOpen(SceneName scene);  // in front, covered, or a story scene over the front one
bool MayInterrupt();           // false during a fight, and once one is paid for: the title would end it
// After the front screen has changed its title or hides the header.
void UpdateHeader();
// Follows the link of a banner, a mission or a shop. The id says what to show there. False when the player stays.
bool TransitTo(TransitionEnums::TransitionTo target, int id);
// Ends the session: closes all screens and popups, clears the managers' data and opens the title.
void ReturnToTitle();

// Called after a login. Loads the newest master data, then the player's data for each feature. False when master data
// could not be loaded.
Task<bool> LoadAllUserData();
// Opens the screen with which the player continues: the first fight, the download, or home.
void EnterGame();

// The person with this appearance. Nothing when the master data do not contain it.
std::optional<Person> WearerOf(int appearance);

// Dialogs about the connection. They return when the player has closed them.
Task<> ShowError(int status,
                 std::span<const ErrorRow> feature = {});  // does not return if the error leads to the title
Task<bool> AskRetry();                                     // false: back to the title
Task<bool> AskToLose();                                    // what has not arrived yet; true: leave without it
Task<bool> AskForNewStart();                               // the account of this device is lost
enum class Disk { OfDevice, OfServer };
Task<bool> AskToStoreAgain(Disk disk);  // when the disk is full; true: try again
Task<> ForgetUnsent();                  // drops unsent choices after the account was played on another device
Task<> ShowNewVersion();
Task<> ShowMaintenance(MaintenanceModel maintenance);  // until the player asks whether it is over
Task<> LeaveMaintenance();                             // back to the title, once it is over

// Updates the player's data from an answer of the server.
void UpdateUserData(const UserResponse& response);
