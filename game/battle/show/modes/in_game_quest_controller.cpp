#include "game/battle/show/modes/in_game_quest_controller.h"

#include "engine/device/random.h"
#include "engine/ui/switched.h"
#include "game/assets/sound_manager.h"
#include "game/battle/data/quest_missions.h"
#include "game/battle/show/in_game_scene.h"
#include "game/battle/show/modes/in_game_continue_popup.h"
#include "game/battle/show/modes/in_game_menu_popup.h"
#include "game/core/preference.h"
#include "game/core/scene_names.h"
#include "game/core/upward.h"
#include "game/deck/deck_manager.h"
#include "game/gui/dialogs.h"
#include "game/gui/leave_guard.h"
#include "game/gui/loading.h"
#include "game/player/credit_controller.h"
#include "game/player/show/credit_add_popup.h"
#include "game/player/user_manager.h"
#include "game/quest/quest_rules.h"
#include "game/quest/show/adventure_view.h"
#include "game/quest/show/quest_ways.h"

using QuestEnums::AdvType;

namespace {
constexpr int FirstEpisode = 1001;
const Preference<int>& AutoBattle() {
  static const Preference<int> choice("AUTO_BATTLE", ForgetAtStart);
  return choice;
}
}  // namespace

// For a screen that was opened by its name alone.
Task<BattleManager::Started> InGameQuestController::StartFirstEpisode() {
  auto& user = App::Get<UserManager>();
  if (!user.GetUser().Info && (!co_await user.Login() || !co_await LoadAllUserData())) co_return nullptr;
  if (user.GetUser().Decks.empty()) co_return nullptr;
  co_return co_await App::Get<BattleManager>().StartBattle(FirstEpisode, user.GetUser().Decks.front());
}

bool InGameQuestController::IsChallenge() const {
  return SeriesOf(_quest->EpisodeId).QuestCategory == QuestEnums::Category::Event_Challenge;
}

Task<> InGameQuestController::Initialize() {
  _quest = Scene().Given(SceneNames::InGame).Quest;
  if (!_quest) _quest = co_await StartFirstEpisode();
  if (!_quest) co_return;
  Formation team{.Characters = App::Get<DeckManager>().LineupOf(_quest->DeckId).At(_quest->Characters),
                 .QuestEpisodeId = _quest->EpisodeId};
  for (const auto& item : _quest->UsedItems) team.Items.push_back(item.get());
  BuiltBattle battle = BuildQuestBattle(team);
  _hasBattle = !battle.Start->Teams[0].empty() && !battle.Start->Teams[1].empty();
  if (!_hasBattle) co_return;
  Scene().Pause().Allow();
  _isTutorialOver = App::Get<UserManager>().GetUser().IsFinishedTutorial();
  if (!_isTutorialOver) {
    battle.Start->Rules.Limit = -1;
    battle.Start->Rules.Invincible[0] = true;
  }
  _enemy = AIController(1, unsigned(RandomInt(0, 1 << 30)));
  _self = AIController(0, unsigned(RandomInt(0, 1 << 30)));
  co_await App::Get<SoundManager>().Download(SoundsOf(battle.Looks));
  Scene().Prepare(std::move(battle));
  Scene().Pause().MenuAsked.Listen(this, [this] { Run(Menu()); });
  Scene().Pause().Began.Listen(this, [this] { _guardLesson.Stop(); });  // its text would lie over the open window
  Scene().Hud().autoButton.OnClick([this] {
    SetAuto(!_isAuto);
    App::Get<Switched>().Raise(false);
  });
  SetAuto(AutoBattle().Get() == 1);
}

void InGameQuestController::FirstShown() { Run(Play()); }

void InGameQuestController::SetAuto(bool isAuto) {
  _isAuto = isAuto;
  AutoBattle().Set(isAuto);
  Scene().Hud().SetActiveAutoBattle(isAuto);
}

Task<> InGameQuestController::Play() {
  const QuestEpModel* episode = _quest ? QuestEpisodeMap.Find(_quest->EpisodeId) : nullptr;
  if (!episode || _hasBattle == IsStoryOnly(*episode)) {
    co_await Tell("エラー", "予期せぬエラーが発生しました。");
    co_return ReturnTo(SceneNames::Mypage);
  }
  co_await Drawn();
  co_await PlayAdv(_quest->EpisodeId, AdvType::BeforeInGame);
  if (_hasBattle && !co_await Fight()) co_return ReturnFromQuest(_quest->EpisodeId, false, _quest->LimitBreak);
  if (!_hasBattle) {  // an episode without a fight is won by watching it
    App::Get<SoundManager>().StopBgm();
    App::Get<SoundManager>().PlaySe(BattleSeType::WIN);
  }
  const Battle* battle = _hasBattle ? &Scene().Now() : nullptr;
  const bool usesFriend = _quest->IsUseFriend();
  const auto result = co_await Meanwhile(App::Get<BattleManager>().EndBattle(
      *_quest, BattleResultStatus::Win, ClearedMissionIds(_quest->EpisodeId, battle, usesFriend),
      ClearedSecretMissionIds(_quest->EpisodeId, battle, usesFriend)));
  if (_hasBattle) co_await Scene().State.Is(BattleState::End);
  if (!result) co_return ReturnFromQuest(_quest->EpisodeId, false, _quest->LimitBreak);
  TaskSlot hiding;
  hiding = HideBehindStory();
  co_await PlayAdv(_quest->EpisodeId, AdvType::AfterInGame);
  Go(SceneNames::InGameResult(*result));
}

// The victory must not be seen again between the scene that follows it and the result.
Task<> InGameQuestController::HideBehindStory() {
  co_await Until([] { return IsOpen(SceneNames::InGameAdv); });
  Scene().CloseCurtain();
}

// Shows the loading lamps once the fight has ended, until the caller ends this task.
Task<> InGameQuestController::ShowLamps() {
  if (_hasBattle) co_await Scene().State.Is(BattleState::End);
  const ApiLoading lamps;
  co_await Until([] { return false; });
}

// A loss is sent to the server at once, so that quitting the game does not undo it. Then the player may continue for a
// credit.
Task<bool> InGameQuestController::Fight() {
  Scene().Begin([this](const Battle& battle) -> std::optional<Input> {
    const CmdType touched = Scene().Touch();
    if (_isAuto)
      _guardLesson.Stop();
    else if (_isTutorialOver && _order == Order::None && _guardLesson.Teach(battle, touched, Scene().Hud()))
      return std::nullopt;
    const CmdType own = _self.Next(battle), other = _enemy.Next(battle);
    const bool isPushed = touched == CmdType::Skill || touched == CmdType::Overdrive;  // those buttons always answer
    return Input{{_isAuto && !isPushed ? own : touched, _guardLesson.HoldsGuard(battle) ? CmdType::PressLeft : other},
                 std::exchange(_order, Order::None)};
  });
  auto& manager = App::Get<BattleManager>();
  for (;;) {
    co_await Scene().State.Is(BattleState::Conclusion);
    if (Scene().Now().Results[0] == BattleResultStatus::Win) co_return true;
    const bool isTold = co_await Meanwhile(manager.Forfeit());
    co_await Scene().Leaves();
    if (isTold && !_hasRetired && manager.CanContinueEpisode(_quest->EpisodeId) && co_await OfferContinue()) {
      _order = Order::Continue;
      co_await Until([this] { return Scene().State.Get() != BattleState::End; });
      continue;
    }
    if (isTold) co_await Busy(manager.EndBattle(*_quest, BattleResultStatus::Lose, {}, {}));
    co_return false;
  }
}

// Asks again when the window was closed without an answer, perhaps by a stray key.
Task<bool> InGameQuestController::OfferContinue() {
  constexpr CreditAddPopup::Wish GoingOn{.Count = 1, .IsQuest = true, .IsContinue = true};
  const auto canGoOn = [] { return App::Get<CreditController>().CanYouPlayBattleBy(1, true, true); };
  for (;;) {
    std::optional<bool> wantsTo;
    if (canGoOn()) {
      const LeaveGuard guard("バトル中", "いま終了すると、このバトルは続けられません。", "戻る");
      wantsTo = co_await Open<InGameContinuePopup>();
    } else {
      // Not awaited: links in its shop close all windows, which would end this task.
      Run(Open<CreditAddPopup>(GoingOn));
      co_await Until([this] {
        return IsVisible() && !App::Get<PopupManager>().IsPopupOpened() && App::Get<InputGuards>().IsOpen();
      });
      if (canGoOn()) continue;
    }
    if (!wantsTo && !co_await Ask("コンティニュー", "このバトルをあきらめますか？", "あきらめる", "戻る")) continue;
    if (!wantsTo.value_or(false)) co_return false;
    if (co_await Busy(App::Get<BattleManager>().RequestContinue(_quest->EpisodeId))) co_return true;
  }
}

Task<> InGameQuestController::Menu() {
  Scene().Pause().Set(true);
  const bool hasMissions = !IsChallenge() && !_quest->LimitBreak;
  const bool wantsOut =
      hasMissions ? (co_await Open<InGameMenuPopup>(_quest->EpisodeId)).value_or(false) : co_await ConfirmRetiring();
  if (wantsOut) {
    _hasRetired = true;
    _order = Order::Retire;
  }
  Scene().Pause().Set(false);
}
