#include "game/character/show/limit_break_view.h"

#include <algorithm>

#include "game/card/limit_break_rules.h"
#include "game/character/character_manager.h"
#include "game/character/show/limit_break_detail_popup.h"
#include "game/character/show/limit_break_effect.h"
#include "game/core/scene_names.h"
#include "game/core/upward.h"
#include "game/deck/quest_formation.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/icons/limit_break_lamps.h"
#include "game/master/picture_addresses.h"
#include "game/master/quest_rows.h"
#include "game/master/rarity.h"
#include "game/quest/quest_looks.h"
#include "game/quest/quest_manager.h"

namespace {

// "クエスト\n4-6\nクリア"; empty when the opponent can be fought.
std::string LevelControlOf(const LimitBreakModel& row) {
  const QuestEpModel* episode = row.LevelControl > 0 ? QuestEpisodeMap.Find(row.LevelControl) : nullptr;
  if (!episode || IsCleared(App::Get<QuestManager>().Records(), episode->QuestEpId)) return "";
  return Format("クエスト\n{0}-{1}\nクリア", QuestStoryMap.OrFirst(episode->QuestStoryId).StoryNum, episode->EpNum);
}

}  // namespace

void LimitBreakEnemy::Fill(const UserCharacterModel& card, int sheet, int panel, bool isNext) {
  const LimitBreakModel* row = card.GetLimitBreak(sheet, panel);
  const EnemyModel* enemy = row ? EnemyOf(*row) : nullptr;
  Show(enemy != nullptr);
  if (!enemy) return;
  const auto [clears, needed] = card.DefineTargetLimitBreakStatus(*row);
  const bool isFinished = card.IsSheetCleared(sheet) || clears >= needed;
  const std::string locked = card.IsSheetCleared(sheet) ? "" : LevelControlOf(*row);
  Back(Format("sheet/{0}/{1}", isFinished ? "won" : "open", enemy->CardAppearanceId));
  attribute.Load(AttributeAddress(enemy->Attribute));
  const auto grade = QuestEnums::Difficulty(row->QuestDifficulty);
  difficulty.Set(DifficultyText(grade));
  difficulty.Back(DifficultyTag(grade));
  level.Set(Markup("<size=70%>Lv.</size>{0}", enemy->EnemyLevel));
  level.SetColor(isFinished ? Color::Hex(0x2A2450) : Color::Hex(0xFFFFFF));
  ShowLamps(lamps, isFinished ? needed : clears, needed);
  guildMark.Show(row->GuildClear == 1 && !isFinished);
  noContinue.Show(row->CanYouContinue == 1 && !isFinished);
  lock.Show(!locked.empty());
  lockedText.Set(locked);
  current.Show(isNext);
}

void LimitBreakView::Created() {
  tab.Index.Listen(this, [this](int index) {
    if (!_card) return;
    _sheet = index + 1;
    ViewControl();
  });
  breakButton.OnClick([this] { return Break(); });
}

void LimitBreakView::UpdateView(UserCharacterPtr card) {
  // The player stays on the sheet in view until the next one opens.
  const int capable = card->FindLimitBreakCapableSheet();
  const bool isSame = card == _card;
  _card = std::move(card);
  if (std::exchange(_capable, capable) != capable || !isSame) _sheet = capable;
  std::vector<std::string> sheets;
  for (int i = 1; i <= FactsOf(_card->Rarity()).Sheets; ++i) sheets.push_back(Format("シート{0}", i));
  tab.SetTexts(sheets);
  tab.Index = _sheet - 1;
  ViewControl();
}

void LimitBreakView::ViewControl() {
  const bool isBroken = _card->IsSheetCleared(_sheet), isPlayable = _card->IsTargetPanelPlayable(_sheet);
  const int finished = FinishedPanels(*_card, _sheet);
  const bool isReady = _card->IsTargetLimitBreakPanelReadyToExecute(_sheet);
  for (int i = 0; i < tab.Count(); ++i) tab.Option(i).SetIcon(_card->IsSheetCleared(i + 1) ? "icon/check" : "");
  bool isNextShown = !isPlayable;
  for (int i = 0; i < int(enemies.size()); ++i) {
    const int panel = i + 1;
    const bool isNext = !isNextShown && !_card->IsTargetEnemyFinishedForLimitBreak(_sheet, panel);
    isNextShown |= isNext;
    enemies[std::size_t(i)].Fill(*_card, _sheet, panel, isNext);
    enemies[std::size_t(i)].area.OnClick([this, panel] { return OpenEnemy(panel); });
  }
  ShowLamps(lamps, finished, PanelsOfSheet);
  countText.Set(Markup("{0} <size=70%>/ {1}</size>", finished, PanelsOfSheet));
  restText.Set(isPlayable && finished < PanelsOfSheet ? Format("あと{0}つで突破", PanelsOfSheet - finished) : "");
  panelLock.Show(!isPlayable);
  panelSign.Load(isBroken ? "icon/check" : "icon/lock");
  panelText.Set(isBroken ? "KALTOR突破済み" : Format("シート{0}クリアで挑戦可能", _sheet - 1));
  complete.Show(_card->IsLimitBreakMaxedOut());
  breakable.Show(isReady);
  breakText.Set(Format("シート{0}クリア", _sheet));
}

Task<> LimitBreakView::Break() {
  const UserCharacterPtr card = _card;
  const int sheet = _sheet;
  const std::string question = Format("「{0}」のKALTOR突破を行いますか？\n(KALTOR突破{1}段階目)", card->Name(), sheet);
  if (!co_await Ask("KALTOR突破", question, "確認", "キャンセル")) co_return;
  if (!co_await Busy(App::Get<CharacterManager>().LimitBreakPanelCompleted(card->ObjectCd, sheet))) co_return;
  co_await ShowLimitBreak(card);
  co_await Tell("KALTOR突破完了", "KALTOR突破が完了しました!");
}

// The choice of fighters gets the card and the panel.
Task<> LimitBreakView::OpenEnemy(int panel) {
  const UserCharacterPtr card = _card;
  const LimitBreakModel* row = card->GetLimitBreak(_sheet, panel);
  if (!row || !card->IsTargetPanelPlayable(_sheet) || !LevelControlOf(*row).empty()) co_return;
  if (!co_await Open<LimitBreakDetailPopup>(card, _sheet, panel)) co_return;
  Go(SceneNames::QuestFormation(
      {.EpisodeId = row->QuestEpId,
       .Type = QuestEnums::QuestBattleType::LimitBreak,
       .LimitBreak = LimitBreakContext{card->ObjectCd, row->LimitBreakId, row->LimitBreakSheet, row->EnemyPanelNum,
                                       row->QuestDifficulty}}));
}

void LimitBreakStatusView::SetCharacter(const UserCharacterModel& card) {
  const int most = FactsOf(card.Rarity()).Sheets;
  stars.SetStars(card.LimitBreak, most);
  count.Set(Format("突破 {0} / {1}", card.LimitBreak, most));
  maxLevel.Set(std::to_string(card.UserMaxLevel()));
  next.Show(!card.IsLimitBreakMaxedOut());
  nextMaxLevel.Set(std::to_string(card.UserMaxLevel() + LevelsOfSheet));
  gain.Set(Format("+{0}", LevelsOfSheet));
}
