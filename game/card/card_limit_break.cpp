#include <algorithm>

#include "game/card/limit_break_rules.h"
#include "game/master/rarity.h"
#include "game/master/reward_rows.h"

namespace {
const UserLimitBreakPanel* PanelOf(const UserCharacterModel& card, int sheet, int panel) {
  const auto found = std::ranges::find_if(card.LimitBreakPanels, [&](const UserLimitBreakPanel& one) {
    return one.LimitBreakSheet == sheet && one.EnemyPanelNum == panel;
  });
  return found == card.LimitBreakPanels.end() ? nullptr : &*found;
}
}  // namespace

FoundRows<LimitBreakModel> UserCharacterModel::LimitBreakSheetRows(int sheet) const {
  const int most = FactsOf(Rarity()).Sheets;
  return LimitBreakMap.Find(CharacterSeriesAppearanceMaster().LimitBreakId, sheet <= most ? sheet : -1);
}

const LimitBreakModel* UserCharacterModel::GetLimitBreak(int sheet, int panel) const {
  for (const LimitBreakModel& row : LimitBreakSheetRows(sheet)) {
    if (row.EnemyPanelNum == panel) return &row;
  }
  return nullptr;
}

bool UserCharacterModel::IsLimitBreakMaxedOut() const { return LimitBreak == FactsOf(Rarity()).Sheets; }

int UserCharacterModel::FindLimitBreakCapableSheet() const {
  return IsLimitBreakMaxedOut() ? FactsOf(Rarity()).Sheets : LimitBreak + 1;
}

std::pair<int, int> UserCharacterModel::DefineTargetLimitBreakStatus(const LimitBreakModel& row) const {
  const UserLimitBreakPanel* panel = PanelOf(*this, row.LimitBreakSheet, row.EnemyPanelNum);
  return {panel ? panel->ClearCount : 0, row.ClearCount};
}

bool UserCharacterModel::IsTargetEnemyFinishedForLimitBreak(int sheet, int panel) const {
  const LimitBreakModel* row = GetLimitBreak(sheet, panel);
  if (!row) return false;
  const auto [clears, needed] = DefineTargetLimitBreakStatus(*row);
  return clears != 0 && needed != -1 && clears >= needed;
}

bool UserCharacterModel::IsTargetLimitBreakPanelReadyToExecute(int sheet) const {
  if (sheet < 0 || IsLimitBreakMaxedOut() || !IsTargetPanelPlayable(sheet)) return false;
  return std::ranges::count_if(LimitBreakPanels, [&](const UserLimitBreakPanel& panel) {
           return panel.LimitBreakSheet == sheet && IsTargetEnemyFinishedForLimitBreak(sheet, panel.EnemyPanelNum);
         }) == PanelsOfSheet;
}

// Unlike the test above, an enemy that need not be beaten counts.
bool UserCharacterModel::CanLimitBreakPerformable() const {
  const int sheet = LimitBreak + 1;
  int done = 0;
  for (const UserLimitBreakPanel& panel : LimitBreakPanels) {
    if (panel.LimitBreakSheet != sheet) continue;
    const LimitBreakModel* row = GetLimitBreak(sheet, panel.EnemyPanelNum);
    done += row && panel.ClearCount >= row->ClearCount;
  }
  return done == PanelsOfSheet;
}

bool UserCharacterModel::CanYouOverrideLimitBreakPanelBy(const UserCharacterModel& giver) const {
  return std::ranges::any_of(giver.LimitBreakPanels, [&](const UserLimitBreakPanel& theirs) {
    if (theirs.ClearCount < 1) return false;
    const UserLimitBreakPanel* mine = PanelOf(*this, theirs.LimitBreakSheet, theirs.EnemyPanelNum);
    if (!mine) return true;
    const LimitBreakModel* row = giver.GetLimitBreak(mine->LimitBreakSheet, mine->EnemyPanelNum);
    return IsTargetPanelPlayable(mine->LimitBreakSheet) && row && mine->ClearCount < row->ClearCount;
  });
}

int UserCharacterModel::SellPrice() const {
  const CharacterCardModel* card = CharacterCardMap.Find(CharacterCardId);
  int price = 0;
  for (const CharacterSellModel& row : CharacterSellMap.Find(card ? card->CharacterSellId : -1)) {
    if (row.ItemId == ItemConst::ExchangePoint) price += row.Value;
  }
  return price;
}
