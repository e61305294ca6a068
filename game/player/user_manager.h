// The signed-in player: the record that all features read, the settings, and the calls that change them.
#pragma once
#include "engine/base/signal.h"
#include "game/core/diff.h"
#include "game/core/feature_manager.h"
#include "game/net/call.h"
#include "game/player/config_model.h"
#include "game/player/user_credit.h"
#include "game/player/user_model.h"

enum class PartialMaintenanceType : int;
struct UserInfoModel;
struct UserResponse;

class UserManager : public FeatureManager {
 public:
  UserManager();

  const UserModel& GetUser() const { return _user; }
  UserModel& GetUser() { return _user; }

  Signal<const UserCredit&> OnCreditUpdated;  // raised when an answer contains credits

  const ConfigModel& Config() const { return _config.Get(); }
  void SetConfig(const ConfigModel& config);
  Value<float>& VoiceVolume() { return _voice; }
  Value<float>& BgmVolume() { return _bgm; }
  Value<float>& SeVolume() { return _se; }

  // Signs in and loads the whole record. False when the account is banned: then there is no record. Other failures open
  // a dialog and the title, and it does not return.
  Task<bool> Login();
  Task<bool> RequestRecord();  // loads the record again, without dialogs

  void ChangeConfig(const ConfigModel& config);  // by the player, so it is also sent to the server
  // Name and greeting change at once, and back when the server refuses them.
  Task<int> RequestUpdateName(std::string name);
  Task<int> RequestUpdateGreetingMessage(std::string message);
  Task<bool> RequestUpdateTutorial(int step);
  Task<bool> RequestUpdateFunctionTutorial(TutorialConst::Flags flag);
  Task<bool> RequestRecoveryCreditByGem(int credits);
  Task<bool> RequestRecoveryCreditByItem(int itemId, int count);
  Task<bool> RequestRecoveryCreditByCmWatch();
  Task<bool> RequestPlayByZero(int itemId, int count);

  bool IsPartiallyOnMaintenance(PartialMaintenanceType type) const;

  // Updates the player, the cards, the items and the decks from an answer.
  void Merge(const UserResponse& response) override;
  void Reset() override;

 private:
  void Apply(const ConfigModel& config);
  Task<Answer<UserResponse>> AskForRecord(Caller by = Caller::Player);
  void ChangeName(const std::string& name);
  void ChangeGreeting(const std::string& message);
  Task<bool> ChangeCredits(Call<UserResponse> call, Params params);
  void MergeInfo(const UserInfoModel& news);
  void SetTutorialStep(int step);
  void MergeCards(const Diff<UserCharacterModel>& news);
  void MergeDecks(std::vector<std::shared_ptr<UserDeckModel>> news);
  void MergeItems(const Diff<UserItemModel>& news);

  UserModel _user;
  Value<ConfigModel> _config{ConfigModel::DefaultConfig()};
  Value<float> _voice{0.5f}, _bgm{0.5f}, _se{0.5f};
};
