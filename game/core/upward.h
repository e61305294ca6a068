// What a lower floor sets off above itself. Defined in game/flow/, which knows every feature.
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

// Goes to a screen (game/core/screen.h). The loading overlay stays until it is ready. Ignored while another one loads.
// A screen that is in front already is loaded anew if it is given something.
void Go(Destination to);
// Goes to a screen once the way is free, and goes on when the player has left it.
Task<> StayIn(Destination to);
// Goes back: the screen may handle it, else the covered screen is shown again, or the home screen.
void Back();
// Goes back as far as to a screen that lies covered, and ends those above it; where it is not open, goes there.
void ReturnTo(Destination to);
// The front screen once more, from the start, with what it was given.
void Reload();
SceneName FrontScene();
bool IsOpen(SceneName scene);  // in front, covered, or told over the front one
bool MayInterrupt();           // false during a fight, and once one is paid for: the title would end it
// After the front screen has changed its title or hides the header.
void UpdateHeader();
// Goes where a banner, a mission or a shop leads; the id says what to show there. False when the player stays.
bool TransitTo(TransitionEnums::TransitionTo target, int id);
// Ends the session: every screen, popup and manager's data goes, then the title opens.
void ReturnToTitle();

// After a login: the newest master data, then what each feature knows of the player. False when master data could not
// be had.
Task<bool> LoadAllUserData();
// Where the player left off.
void EnterGame();

// Who wears an appearance, as far as the master data know it.
std::optional<Person> WearerOf(int appearance);

// Dialogs of the connection. They go on once the player has closed them.
Task<> ShowError(int status,
                 std::span<const ErrorRow> feature = {});  // may lead back to the title: then it never goes on
Task<bool> AskRetry();                                     // false: back to the title
Task<bool> AskForNewStart();                               // the account of this device is lost
enum class Disk { OfDevice, OfServer };
Task<bool> AskToStoreAgain(Disk disk);  // it takes nothing more; true once the player has made room
Task<> ForgetUnsent();                  // drops what another device's play has overtaken
Task<> ShowNewVersion();
Task<> ShowMaintenance(MaintenanceModel maintenance);  // until the player asks whether it is over
Task<> LeaveMaintenance();                             // back to the title, once it is over

// Takes over what an answer tells of the player.
void UpdateUserData(const UserResponse& response);
