#include "game/player/user_manager.h"

#include "engine/device/device.h"
#include "engine/device/store.h"
#include "engine/ui/scroll_view.h"
#include "game/assets/media_asset_manager.h"
#include "game/assets/sound_manager.h"
#include "game/card/user_character_model.h"
#include "game/core/calendar.h"
#include "game/core/collections.h"
#include "game/core/local_notifications.h"
#include "game/core/record_changes.h"
#include "game/core/save_store_utils.h"
#include "game/core/settings.h"
#include "game/core/upward.h"
#include "game/gui/popup_mask.h"
#include "game/master/reward_rows.h"
#include "game/net/api_client.h"
#include "game/player/library_collection_manager.h"
#include "game/player/outbox.h"
#include "game/player/user_deck_model.h"
#include "game/player/user_info_model.h"
#include "game/player/user_item_model.h"
#include "game/player/user_response.h"
#include "game/player/volumes.h"

namespace {

constexpr ErrorRow UserErrors[] = {
    {Status::OverLimitMaxStamina, "星晶不足", "星晶が不足してます。\nショップで購入の上再度お試しください。"},
    {Status::ExceedCmWatchCount, "CM閲覧制限", "本日のCM視聴回数が上限に達しました。"},
    {Status::UserInvalidNameLength, "名前文字数エラー", "名前が規定文字数を超えてます。"},
    {Status::UserInvalidMessageLength, "メッセージ文字数エラー", "メッセージが規定文字数を超えてます。"},
    {Status::USER_NAME_INCLUDED_NG_WORD, "入力エラー", "NGワードが含まれております"},
    {Status::GREETING_INCLUDED_NG_WORD, "入力エラー", "NGワードが含まれております"},
};

constexpr Call<UserResponse> LoginCall{"user", "login", UserErrors, Quiet | AnyStatus};
constexpr Call<UserUpdateNameResponse> NameUpdate{"user", "name/update", UserErrors, Quiet};
constexpr Call<UserUpdateMessageResponse> MessageUpdate{"user", "message/update", UserErrors, Quiet};
constexpr Call<UserUpdateTutorialStepResponse> TutorialUpdate{"user", "tutorial/update", UserErrors, NoMerge};
constexpr Call<UserUpdateFunctionTutorialFlagsResponse> TutorialUpdateFlags{"user", "tutorial/updateFlags", UserErrors,
                                                                            NoMerge};
constexpr Call<UserResponse> RecoveryCreditByGem{"user", "recoveryCreditByGem", UserErrors};
constexpr Call<UserResponse> RecoveryCreditByItem{"user", "recoveryCreditByItem", UserErrors};
constexpr Call<UserResponse> RecoveryCreditByCmWatch{"user", "recoveryCreditByCmWatch", UserErrors};
constexpr Call<UserResponse> PlayByZeroCredit{"user", "playByZeroCredit", UserErrors};

}  // namespace

extern constexpr OutboxEntry SettingsEntry{
    "user", {"user", "config/update"}, [](const Params& value) {
      std::map<std::string, std::string> members;  // named as in the record
      for (const Param& param : value) members[param.Key] = param.Value;
      if (const auto config = FromMessagePack<ConfigModel>(ToMessagePack(members)))
        App::Get<UserManager>().SetConfig(*config);
    }};

UserManager::UserManager() { BindVolumes(*this); }

void UserManager::Reset() {
  _user = {};
  App::Get<ScrollEnds>().AreHard = false;
  // The device remembers which reminders are wanted, also between two logins.
  Apply(ConfigModel::DefaultConfig());
  App::Get<SoundManager>().SetVolumesFromPrefs();
}

void UserManager::SetConfig(const ConfigModel& config) {
  Apply(config);
  App::Get<SoundManager>().SaveVolumesToPrefs();  // the next title is as loud
  auto& reminders = App::Get<LocalNotificationManager>();
  reminders.SetNotificationFlag(LocalNotificationType::CreditMax, config.IsReceiveCreditNotice);
  reminders.SetNotificationFlag(LocalNotificationType::TrainingFinish, config.IsReceiveEventNotice);
}

void UserManager::Apply(const ConfigModel& config) {
  _config = config;
  App::Get<MaskQuality>().Blurs = !_user.Info || config.GameQuality > 0;
  _voice = float(config.VoiceVolume) / 100;
  _bgm = float(config.BgmVolume) / 100;
  _se = float(config.SeVolume) / 100;
  App::Get<SoundAssetManager>().WithVoices = config.IsVoiceDownload;
}

Task<Answer<UserResponse>> UserManager::AskForRecord(Caller by) {
  if (!co_await App::Get<ApiClient>().ReadySession(by)) co_return {};
  co_await App::Get<Outbox>().Flush();  // the record knows only what has arrived
  auto answer =
      co_await Send(LoginCall.From(by), {{"pushNotificationToken", ""},
                                         {"advertisementId", ""},
                                         {"deviceId", App::Get<PushService>().DeviceId(Settings().Plain().PushAppId)}});
  if (answer) App::Get<Calendar>().Note();
  co_return answer;
}

Task<bool> UserManager::RequestRecord() { co_return bool(co_await AskForRecord(Caller::Game)); }

Task<bool> UserManager::Login() {
  const auto answer = co_await AskForRecord();
  if (answer.Status == Status::ForbiddenUserAccess) co_return false;
  if (!answer) {
    co_await ShowError(answer.Status == Status::Success ? Status::ServerError : answer.Status, UserErrors);
    ReturnToTitle();
    co_await EndThisTask();
  }
  co_return true;
}

void UserManager::ChangeName(const std::string& name) {
  if (!_user.Info || _user.Info->userName == name) return;
  _user.Info->userName = name;
  RecordChanged();
}

void UserManager::ChangeGreeting(const std::string& message) {
  if (!_user.Info || _user.Info->message == message) return;
  _user.Info->message = message;
  RecordChanged();
}

Task<int> UserManager::RequestUpdateName(std::string name) {
  const std::string origin = _user.UserName();
  ChangeName(name);
  const auto answer = co_await Send(NameUpdate, {{"userName", name}});
  if (answer) {
    App::Get<SaveStore>().SetText(SaveStoreKeyConst::ES_UserName, name);
  } else {
    ChangeName(origin);
    if (answer.Status != Status::Success) co_await ShowError(answer.Status, UserErrors);
  }
  co_return answer.Status;
}

Task<int> UserManager::RequestUpdateGreetingMessage(std::string message) {
  const std::string origin = _user.Info->Message();
  ChangeGreeting(message);
  const auto answer = co_await Send(MessageUpdate, {{"message", message}});
  if (!answer) ChangeGreeting(origin);
  if (answer.Status != Status::Success) co_await ShowError(answer.Status, UserErrors);
  co_return answer.Status;
}

void UserManager::ChangeConfig(const ConfigModel& config) {
  SetConfig(config);
  App::Get<Outbox>().Put(SettingsEntry, {{"gameQuality", config.GameQuality},
                                         {"advTextSpeed", config.AdvTextSpeed},
                                         {"isVoiceDownload", int(config.IsVoiceDownload)},
                                         {"voiceVolume", config.VoiceVolume},
                                         {"bgmVolume", config.BgmVolume},
                                         {"seVolume", config.SeVolume},
                                         {"isReceiveOfficialNotice", int(config.IsReceiveOfficialNotice)},
                                         {"isReceiveCreditNotice", int(config.IsReceiveCreditNotice)},
                                         {"isReceiveEventNotice", int(config.IsReceiveEventNotice)}});
}

Task<bool> UserManager::RequestUpdateTutorial(int step) {
  if (!_user.Info || _user.IsFinishedTutorial()) co_return false;
  const auto answer = co_await Send(TutorialUpdate, {{"step", step}});
  if (answer && _user.Info) SetTutorialStep(step);
  // The shop's offers for beginners count from it.
  if (answer && answer->Info && _user.Info) _user.Info->tutorialCompleteDate = answer->Info->tutorialCompleteDate;
  co_return bool(answer);
}

Task<bool> UserManager::RequestUpdateFunctionTutorial(TutorialConst::Flags flag) {
  if (!_user.Info) co_return false;
  const int flags = _user.Info->FunctionTutorialStep | int(flag);
  const auto answer = co_await Send(TutorialUpdateFlags, {{"flags", flags}});
  if (answer && _user.Info) _user.Info->FunctionTutorialStep = flags;
  co_return bool(answer);
}

Task<bool> UserManager::ChangeCredits(Call<UserResponse> call, Params params) {
  co_return bool(co_await Send(call, std::move(params)));
}
Task<bool> UserManager::RequestRecoveryCreditByGem(int credits) {
  return ChangeCredits(RecoveryCreditByGem, {{"creditCount", credits}});
}
Task<bool> UserManager::RequestRecoveryCreditByItem(int itemId, int count) {
  return ChangeCredits(RecoveryCreditByItem, {{"item_id", itemId}, {"count", count}});
}
Task<bool> UserManager::RequestRecoveryCreditByCmWatch() { return ChangeCredits(RecoveryCreditByCmWatch, {}); }
Task<bool> UserManager::RequestPlayByZero(int itemId, int count) {
  return ChangeCredits(PlayByZeroCredit, {{"item_id", itemId}, {"count", count}});
}

bool UserManager::IsPartiallyOnMaintenance(PartialMaintenanceType type) const {
  if (!_user.Info->PartialMaintenances) return false;
  const auto* one = FindBy(*_user.Info->PartialMaintenances, &PartialMaintenanceModel::FeatureType, type);
  return one && one->IsOn == 1;
}

void UserManager::Merge(const UserResponse& response) {
  if (response.Info) MergeInfo(*response.Info);
  if (response.Characters) MergeCards(*response.Characters);
  if (response.Items) MergeItems(*response.Items);
  if (!response.Decks.empty()) MergeDecks(response.Decks);
  if (response.Config) SetConfig(*response.Config);
  RecordChanged();
}

// A newcomer's lists stop at their ends, so that the guide's finger stays where it points.
void UserManager::SetTutorialStep(int step) {
  _user.Info->TutorialStep = step;
  App::Get<ScrollEnds>().AreHard = !_user.IsFinishedTutorial();
}

// Merge copies optional members only. The others change by the player's own requests, except the tutorial step.
void UserManager::MergeInfo(const UserInfoModel& news) {
  if (_user.Info)
    ::Merge(*_user.Info, news);
  else
    _user.Info = news;
  SetTutorialStep(news.TutorialStep > 0 ? news.TutorialStep : _user.Info->TutorialStep);
  if (news.UserCreditSet) OnCreditUpdated.Raise(*_user.Info->UserCreditSet);
}

void UserManager::MergeCards(const Diff<UserCharacterModel>& news) {
  ::Merge(_user.Characters, news, &UserCharacterModel::ObjectCd);
  if (!_user.Characters) return;
  const auto bonus = App::Get<LibraryCollectionManager>().SecretCardBonus();
  for (const auto& card : *_user.Characters) card->SecretCards = bonus;
}

// Keeps the teams that the answer does not name.
void UserManager::MergeDecks(std::vector<std::shared_ptr<UserDeckModel>> news) {
  for (const auto& held : _user.Decks) {
    if (!FindBy(news, &UserDeckModel::DeckId, held->DeckId)) news.push_back(held);
  }
  std::ranges::sort(news, {}, &UserDeckModel::DeckId);
  _user.Decks = std::move(news);
}

// Counts are replaced or added up; the player never holds an item twice.
void UserManager::MergeItems(const Diff<UserItemModel>& news) {
  if (!_user.Items) {
    _user.Items = news.Updated;
    return;
  }
  const auto held = [&](int id) { return FindBy(*_user.Items, &UserItemModel::ItemId, id); };
  for (const auto& item : news.Updated.value_or(std::vector<std::shared_ptr<UserItemModel>>())) {
    if (const auto known = held(item->ItemId)) known->Count = item->Count;
  }
  for (const auto& item : news.Added) {
    if (const auto known = held(item->ItemId))
      known->Count += item->Count;
    else
      _user.Items->push_back(item);
  }
  for (const auto& item : news.Deleted) {
    std::erase(*_user.Items, FindBy(*_user.Items, &UserItemModel::ObjectCd, item->ObjectCd));
  }
}
