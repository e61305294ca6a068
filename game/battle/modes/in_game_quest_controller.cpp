#include "game/battle/modes/in_game_quest_controller.h"

#include "engine/base/random.h"
#include "game/battle/data/battle_manager.h"
#include "game/battle/data/quest_missions.h"
#include "game/battle/modes/in_game_menu_popup.h"
#include "game/battle/show/in_game_scene.h"
#include "game/core/preference.h"
#include "game/core/upward.h"
#include "game/gui/dialogs.h"
#include "game/player/user_manager.h"

namespace {
constexpr int FirstEpisode = 1001;
const Preference<int>& AutoBattle() {
  static const Preference<int> choice("AUTO_BATTLE", ForgetAtStart);
  return choice;
}
}  // namespace

// Opened without a start, by somebody who wants to look at it, the screen shows the first episode with the first deck.
Task<BattleStartModel> InGameQuestController::Model() {
  if (!InGameEpisodeId.Peek()) {
    auto& user = App::Get<UserManager>();
    if (!user.GetUser().Info && (!co_await user.Login() || !co_await LoadAllUserData())) co_return {};
    if (user.GetUser().Decks.empty()) co_return {};
    co_await App::Get<BattleManager>().StartBattle(FirstEpisode, user.GetUser().Decks.front());
  }
  co_return InGameEpisodeId.Take().value_or(BattleStartModel());
}

Task<> InGameQuestController::Initialize() {
  _model = co_await Model();
  BuiltBattle battle = BuildQuestBattle(_model.EpisodeId, _model.Characters);
  _hasBattle = !battle.Start->Teams[0].empty() && !battle.Start->Teams[1].empty();
  if (!_hasBattle) co_return;
  _enemy = AIController(1, unsigned(RandomInt(0, 1 << 30)));
  _self = AIController(0, unsigned(RandomInt(0, 1 << 30)));
  Scene().Prepare(std::move(battle));
  Scene().PauseAsked.Listen(this, [this] { Run(Menu()); });
  Scene().Hud().autoButton.OnClick([this] { SetAuto(!_isAuto); });
  SetAuto(AutoBattle().Get() == 1);
}

void InGameQuestController::FirstShown() { Run(Play()); }

void InGameQuestController::SetAuto(bool isAuto) {
  _isAuto = isAuto;
  AutoBattle().Set(isAuto);
  Scene().Hud().SetActiveAutoBattle(isAuto);
}

Task<> InGameQuestController::Play() {
  if (!_hasBattle) {
    co_await Tell("エラー", "予期せぬエラーが発生しました。");
    co_return ReturnTo(SceneNames::Mypage);
  }
  // The fight opens when everything that it shows has been drawn.
  co_await Frames(2);
  co_await Until([] { return !App::Get<Pictures>().Busy(); });
  Scene().Begin([this](const Battle& battle) -> std::optional<Input> {
    const CmdType touched = Scene().Touch(), own = _self.Next(battle);
    return Input{{_isAuto ? own : touched, _enemy.Next(battle)}, std::exchange(_order, Order::None)};
  });
  // The server is told while the conclusion plays; the player leaves when both are over.
  co_await Scene().State.Is(BattleState::Conclusion);
  const Battle& battle = Scene().Now();
  const bool won = battle.Results[0] == BattleResultStatus::Win;
  const auto result =
      co_await App::Get<BattleManager>().EndBattle(battle.Results[0], ClearedMissionIds(_model.EpisodeId, battle));
  co_await Scene().Leaves();
  if (!won || !result) co_return ReturnTo(SceneNames::QuestStory);
  BattleResult.Set(*result);
  Go(SceneNames::InGameResult);
}

Task<> InGameQuestController::Menu() {
  if (_hasMenu || Scene().State.Get() != BattleState::Play) co_return;
  _hasMenu = true;
  Scene().Pause(true);
  if (co_await Open<InGameMenuPopup>(_model.EpisodeId) &&
      co_await Ask("バトル中", "降参しますか？", "降参", "キャンセル"))
    _order = Order::Retire;
  Scene().Pause(false);
  _hasMenu = false;
}
