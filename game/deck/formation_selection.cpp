#include "game/deck/formation_selection.h"

#include <algorithm>

#include "engine/base/format.h"
#include "game/core/collections.h"
#include "game/master/quest_rows.h"

namespace {

using Kind = TargetGroupContext::Kind;

}  // namespace

FormationSelection::FormationSelection(int questEpisodeId) : _episodeId(questEpisodeId) {
  const QuestDetailModel& detail = QuestDetailMap.OrFirst(QuestEpisodeMap.OrFirst(questEpisodeId).QuestDetailId);
  _capacity = detail.Capacity;
  _friendSupport = detail.IsFriendSupport;
  if (detail.LimitedTargetGroupId > 0) _limited = DefineTargetGroupContextsBy(detail.LimitedTargetGroupId);
}

FormationSelection::FormationSelection(int required, TargetGroupContext limited)
    : _capacity(QuestEnums::FormationCapacity(required * 100)), _limited(std::move(limited)) {}

int FormationSelection::TurnOf(Card card) const {
  const auto found = std::ranges::find(_chosen, card);
  return found == _chosen.end() ? 0 : int(found - _chosen.begin()) + 1;
}

bool FormationSelection::IsWanted(Card card) const {
  return _limited.Cards.empty() || FindBy(_limited.Cards, &CharacterCardModel::CharacterCardId, card->CharacterCardId);
}

bool FormationSelection::IsReady() const {
  return int(_chosen.size()) == Required() &&
         (_limited.Cards.empty() || std::ranges::any_of(_chosen, [this](Card card) { return IsWanted(card); }));
}

bool FormationSelection::IsMasked(Card card) const {
  const bool mayNotSupport = IsSupport(card) && int(_capacity) % 100 == 0;
  return mayNotSupport || IsCharacterBannedUnder(*card, _episodeId) || !IsWanted(card) ||
         (TurnOf(card) == 0 && FightsAlready(card));
}

std::optional<FormationSelection::Refusal> FormationSelection::WhyNot(Card card, bool isCompanion) const {
  const int count = int(_chosen.size()), supports = int(_capacity) % 100;
  const bool lacksCharacters =
      _limited.Type != Kind::Card && _limited.IsCharacterGroupIncluded && int(_limited.Cards.size()) < Required();
  if (count >= Required())
    return Refusal{"出撃キャラクター選択済", "クエストに参加するキャラクターをすべて選択済みです。"};
  if (!IsWanted(card) || lacksCharacters) return Refusal{"選択エラー", "指定キャラクターが選択されていません。"};
  if (IsCharacterBannedUnder(*card, _episodeId))
    return Refusal{"選択エラー", "使用不可キャラクターが選択されています。"};
  if (FightsAlready(card)) return Refusal{"選択エラー", "同じキャラクターがすでに選択されています。"};
  if (IsSupport(card) && CountSupports() + 1 > supports)
    return Refusal{"サポートキャラクター選択不可", "サポートキャラクター参加可能人数を超えています。"};
  if (IsSupport(card) && CountSupports() == count && count + 1 == Required())
    return Refusal{"出撃不可", "アクティブキャラクターが1体以上ないと出撃できません。"};
  if (isCompanion && _friendSupport == 0)
    return Refusal{"仲間キャラクタ選択不可", "このクエストでは、仲間のキャラクターは選択できません。"};
  return std::nullopt;
}

std::string FormationSelection::Advice() const {
  const int missing = std::max(Required() - int(_chosen.size()), 0);
  if (missing == 0) return "<color=red>出撃準備完了!!!</color>";
  const int wanted = int(std::ranges::count_if(_limited.Cards, [](const CharacterCardModel* card) {
    return CharacterSeriesAppearanceMap.OrFirst(card->CharacterAppearanceId).Style == CharacterEnums::Style::Support;
  }));
  const int supports = std::max(std::min(int(_capacity) % 100, wanted) - CountSupports(), 0);
  const std::string text = Format("あと<color=red>{0}人</color>選択してください。", missing);
  return supports > 0 ? text + Format("サポートは{0}人まで", supports) : text;
}

// Names the characters that are still missing.
std::string FormationSelection::LimitAdvice() const {
  if (_limited.Cards.empty() || int(_chosen.size()) >= Required()) return "";
  TargetGroupContext left = _limited;
  std::erase_if(left.Cards, [this](const CharacterCardModel* card) {
    return FindBy(_chosen, &UserCharacterModel::CharacterCardId, card->CharacterCardId) != nullptr;
  });
  return DefineLimitedCharacterTextInShort(Required(), left);
}
