#include "game/battle/modes/in_game_quest_controller.h"

#include "engine/base/random.h"
#include "game/assets/sound_manager.h"
#include "game/battle/data/battle_manager.h"
#include "game/battle/data/quest_missions.h"
#include "game/battle/modes/in_game_continue_popup.h"
#include "game/battle/modes/in_game_menu_popup.h"
#include "game/battle/show/in_game_scene.h"
#include "game/core/preference.h"
#include "game/core/upward.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/player/credit_add_popup.h"
#include "game/player/credit_controller.h"
#include "game/player/user_manager.h"
#include "game/quest/adventure_view.h"
#include "game/quest/quest_rules.h"
#include "game/quest/quest_ways.h"

using QuestEnums::AdvType;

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

bool InGameQuestController::IsChallenge() const {
  return SeriesOf(_model.EpisodeId).QuestCategory == QuestEnums::Category::Event_Challenge;
}

Task<> InGameQuestController::Initialize() {
  _model = co_await Model();
  std::vector<const UserItemModel*> items;
  for (const auto& item : _model.UsedItems) items.push_back(item.get());
  BuiltBattle battle = BuildQuestBattle(_model.EpisodeId, _model.Characters, items);
  _hasBattle = !battle.Start->Teams[0].empty() && !battle.Start->Teams[1].empty();
  if (!_hasBattle) co_return;
  _enemy = AIController(1, unsigned(RandomInt(0, 1 << 30)));
  _self = AIController(0, unsigned(RandomInt(0, 1 << 30)));
  co_await App::Get<SoundManager>().Download(SoundsOf(battle.Looks));
