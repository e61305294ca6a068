#include "game/card/target_groups.h"

#include <algorithm>
#include <set>

#include "engine/base/format.h"
#include "game/card/card_kind.h"
#include "game/core/enum_texts.h"
#include "game/master/queries.h"
#include "game/master/quest_rows.h"
#include "game/master/rarity.h"

namespace {

using Kind = TargetGroupContext::Kind;
using Rows = std::vector<const CharacterCardModel*>;

const CharacterSeriesAppearanceModel& LookOf(const CharacterCardModel& card) {
  return *KindOf(card.CharacterCardId).Appearance;
}
const CharacterSeriesModel& PlaceOf(const CharacterCardModel& card) { return *KindOf(card.CharacterCardId).Series; }

// ---- the cards of a group

template <class Test>
Rows CardsThat(const Test& test) {
  Rows cards = FetchValidMdCharacterCards();
  std::erase_if(cards, [&](const CharacterCardModel* card) { return !test(*card); });
  return cards;
}

void AddOnce(Rows& cards, const Rows& more) {
  for (const CharacterCardModel* card : more) {
    if (std::ranges::find(cards, card->CharacterCardId, &CharacterCardModel::CharacterCardId) == cards.end()) {
      cards.push_back(card);
    }
  }
}

Rows OfCards(int group) {
  Rows cards;
  for (const CardGroupModel& row : CardGroupMap.Find(group)) {
    if (const CharacterCardModel* card = CharacterCardMap.Find(row.CharacterCardId)) AddOnce(cards, {card});
  }
  return cards;
}

// In the order of the group's rows.
template <class List, class Test>
Rows InTurn(const List& rows, const Test& belongs) {
  Rows cards;
  for (const auto& row : rows) AddOnce(cards, CardsThat([&](const auto& card) { return belongs(card, row); }));
  return cards;
}
Rows OfCharacters(int group) {
  return InTurn(CharacterGroupMap.Find(group),
                [](const auto& card, const auto& row) { return PlaceOf(card).CharacterId == row.CharacterId; });
}
Rows OfSeries(int group) {
  return InTurn(SeriesGroupMap.Find(group),
                [](const auto& card, const auto& row) { return PlaceOf(card).SeriesId == row.SeriesId; });
}

// In the order of all cards.
template <class List, class Test>
Rows Among(const List& rows, const Test& belongs) {
  return CardsThat(
      [&](const auto& card) { return std::ranges::any_of(rows, [&](const auto& row) { return belongs(card, row); }); });
}
Rows OfAttributes(int group) {
  return Among(AttributeGroupMap.Find(group),
               [](const auto& card, const auto& row) { return LookOf(card).Attribute == row.Attribute; });
}
Rows OfAttitudes(int group) {
  return Among(AttitudeGroupMap.Find(group),
               [](const auto& card, const auto& row) { return LookOf(card).Attitude == row.Attitude; });
}

// ---- names in restriction texts

using Names = std::vector<std::string>;
template <class Value, class Name>
Names NamesOf(const Rows& cards, Value valueOf, Name nameOf) {
  Names names;
  std::set<int> seen;
  for (const CharacterCardModel* card : cards) {
    if (seen.insert(int(valueOf(*card))).second) names.push_back(std::string(nameOf(*card)));
  }
  return names;
}

std::string CharacterName(const CharacterCardModel& card) {
  return CharacterMap.OrFirst(PlaceOf(card).CharacterId).CharacterShortName;
}
std::string SeriesName(const CharacterCardModel& card) {
  return SeriesMap.OrFirst(PlaceOf(card).SeriesId).SeriesShortName;
}
std::string AttributeName(const CharacterCardModel& card) {
  return std::string(ToAttributeString(LookOf(card).Attribute)) + "属性";
}
std::string AttitudeName(const CharacterCardModel& card) {
  return "「" + std::string(ToAttitudeString(LookOf(card).Attitude)) + "」";
}
Names CharacterNames(const Rows& cards) {
  return NamesOf(cards, [](const auto& card) { return PlaceOf(card).CharacterId; }, CharacterName);
}
Names SeriesNames(const Rows& cards) {
  return NamesOf(cards, [](const auto& card) { return PlaceOf(card).SeriesId; }, SeriesName);
}
Names AttributeNames(const Rows& cards) {
  return NamesOf(cards, [](const auto& card) { return LookOf(card).Attribute; }, AttributeName);
}
Names AttitudeNames(const Rows& cards) {
  return NamesOf(cards, [](const auto& card) { return LookOf(card).Attitude; }, AttitudeName);
}

std::string With(const Names& names, const std::string& ending) {
  std::string text;
  for (const std::string& name : names) text += name + ending;
  return text;
}
std::string Or(Names names, const std::string& ending = "") {
  for (std::string& name : names) name += ending;
  return Join(names, "もしくは");
}

constexpr const char* SomebodyWanted = "<color=red>指定キャラクターあり";
std::string Red(const std::string& text) { return "<color=red>" + text + "</color>"; }

// Describes a card by the criteria that the group uses.
std::string MixOf(const TargetGroupModel& group, const CharacterCardModel& card, const std::string& afterSeries,
                  const std::string& afterAttitude, bool withName) {
  std::string text;
  if (group.SeriesGroupId >= 1) text += SeriesName(card) + afterSeries;
  if (group.AttributeGroupId >= 1) text += AttributeName(card) + "/";
  if (group.AttitudeGroupId >= 1) text += AttitudeName(card) + afterAttitude;
  if (withName && group.CharacterGroupId >= 1) text += CharacterName(card);
  return text;
}

const QuestDetailModel& DetailOf(int episodeId) {
  return QuestDetailMap.OrFirst(QuestEpisodeMap.OrFirst(episodeId).QuestDetailId);
}
bool Belongs(const UserCharacterModel& character, int targetGroupId) {
  return IsCharacterTargetedBy(character, TargetGroupMap.OrFirst(targetGroupId));
}

}  // namespace

bool IsCharacterTargetedBy(const UserCharacterModel& character, const TargetGroupModel& group) {
  // For some kinds of groups, an id that is missing in the table means the first group.
  const auto listed = [](const auto& rows, auto member, auto value) {
    return std::ranges::any_of(rows, [&](const auto& row) { return row.*member == value; });
  };
  const auto holds = [](int id, const auto& test) { return id == -1 || test(); };
  const CharacterSeriesAppearanceModel& look = character.CharacterSeriesAppearanceMaster();
  return holds(group.CardGroupId,
               [&] {
                 return listed(CardGroupMap.Find(group.CardGroupId), &CardGroupModel::CharacterCardId,
                               character.CharacterCardId);
               }) &&
         holds(group.CharacterGroupId,
               [&] {
                 return listed(CharacterGroupMap.Find(group.CharacterGroupId), &CharacterGroupModel::CharacterId,
                               character.CharacterMaster().CharacterId);
               }) &&
         holds(group.SeriesGroupId,
               [&] {
                 return listed(SeriesGroupMap.OrFirst(group.SeriesGroupId), &SeriesGroupModel::SeriesId,
                               character.CharacterSeriesMaster().SeriesId);
               }) &&
         holds(group.RarityGroupId,
               [&] {
                 return listed(RarityGroupMap.OrFirst(group.RarityGroupId), &RarityGroupModel::Rarity,
                               character.Rarity());
               }) &&
         holds(int(group.Style), [&] { return group.Style == look.Style; }) &&
         holds(group.AttributeGroupId,
               [&] {
                 return listed(AttributeGroupMap.OrFirst(group.AttributeGroupId), &AttributeGroupModel::Attribute,
                               look.Attribute);
               }) &&
         holds(group.AttitudeGroupId, [&] {
           return listed(AttitudeGroupMap.OrFirst(group.AttitudeGroupId), &AttitudeGroupModel::Attitude, look.Attitude);
         });
}

TargetGroupContext DefineTargetGroupContextsBy(int targetGroupId) {
  const TargetGroupModel* group = TargetGroupMap.Find(targetGroupId);
  if (!group) return {};
  const int characters = group->CharacterGroupId, series = group->SeriesGroupId;
  const int attributes = group->AttributeGroupId, attitudes = group->AttitudeGroupId;
  if (group->CardGroupId >= 1) return {group, Kind::Card, false, OfCards(group->CardGroupId)};
  if (characters >= 1 && series < 0 && attributes < 0 && attitudes < 0) {
    return {group, Kind::Character, true, OfCharacters(characters)};
  }
  if (characters < 0 && series >= 1 && attributes < 0 && attitudes < 0) {
    return {group, Kind::Series, false, OfSeries(series)};
  }
  if (characters < 0 && series < 0 && attributes >= 1 && attitudes < 0) {
    return {group, Kind::Attribute, false, OfAttributes(attributes)};
  }
  if (characters < 0 && series < 0 && attributes < 0 && attitudes >= 1) {
    return {group, Kind::Attitude, false, OfAttitudes(attitudes)};
  }
  // The cards in all the named groups. When none is left, the next group starts a new list.
  Rows cards;
  const auto narrow = [&](int id, Rows (*cardsOf)(int)) {
    if (id < 1) return;
    const Rows more = cardsOf(id);
    if (cards.empty())
      cards = more;
    else
      std::erase_if(cards, [&](const auto* card) { return std::ranges::find(more, card) == more.end(); });
  };
  narrow(characters, OfCharacters);
  narrow(series, OfSeries);
  narrow(attributes, OfAttributes);
  narrow(attitudes, OfAttitudes);
  return {group, Kind::Mix, characters >= 1, cards};
}

TargetGroupContext DefineTargetGroupContextsBy(MiscEnums::LeagueType league) {
  const LeagueEventModel* event = FindCurrentPvpEvent(league);
  const bool limits = event && league != MiscEnums::LeagueType::None && event->LimitedTargetGroupId >= 0;
  return limits ? DefineTargetGroupContextsBy(event->LimitedTargetGroupId) : TargetGroupContext();
}

bool IsCharacterLimitedUseUnderQuestCondition(const UserCharacterModel& character, int episodeId) {
  const int group = DetailOf(episodeId).LimitedTargetGroupId;
  return group == -1 || Belongs(character, group);
}
bool IsCharacterBannedUnder(const UserCharacterModel& character, int episodeId) {
  const int group = DetailOf(episodeId).BannedTargetGroupId;
  return group != -1 && Belongs(character, group);
}
bool IsCharacterBannedUnder(const UserCharacterModel& character, MiscEnums::LeagueType league) {
  const LeagueEventModel* event = FindCurrentPvpEvent(league);
  return event && event->BannedTargetGroupId != -1 && Belongs(character, event->BannedTargetGroupId);
}

std::string DefineOwnerText(const TargetGroupContext& context) {
  const Rows& cards = context.Cards;
  if (cards.empty()) return "";
  const Names names = context.Type == Kind::Character   ? CharacterNames(cards)
                      : context.Type == Kind::Series    ? SeriesNames(cards)
                      : context.Type == Kind::Attribute ? AttributeNames(cards)
                      : context.Type == Kind::Attitude  ? AttitudeNames(cards)
                                                        : Names{"指定キャラクター"};
  return Join(names, "と") + "の";
}

std::string DefineLimitedCharacterTextInShort(int requiredCount, const TargetGroupContext& context) {
  const Rows& cards = context.Cards;
  if (cards.empty()) return "";
  const CharacterCardModel& first = *cards.front();
  const int count = int(cards.size());
  switch (context.Type) {
    case Kind::Card:
      if (count > 1) return SomebodyWanted;
      return Red(Format("{0}{1}({2})", FactsOf(first.Rarity).Word, LookOf(first).CardName, LookOf(first).NickName)) +
             "をいれてください";
    case Kind::Character:
      return Red(Join(CharacterNames(cards), "、")) + "をいれてください";
    case Kind::Series: {
      const Names names = SeriesNames(cards);
      return Red(Or(names)) + (names.size() == 1 ? "を選択してください" : "");
    }
    case Kind::Attribute: {
      const Names names = AttributeNames(cards);
      return Red(Or(names)) + (names.size() == 1 ? "を選択してください" : "");
    }
    case Kind::Attitude: {
      const Names names = AttitudeNames(cards);
      return Red(Or(names)) + "タイプ" + (names.size() == 1 ? "を選択してください" : "");
    }
    case Kind::Mix:
      break;
  }
  if (context.IsCharacterGroupIncluded && requiredCount == 1 && count == 1) {
    TargetGroupModel group = *context.Group;
    group.SeriesGroupId = -1;
    return MixOf(group, first, "", "タイプ/", true);
  }
  if (context.IsCharacterGroupIncluded && count == requiredCount && count >= 2) {
    return MixOf(*context.Group, first, "/", "タイプ", false);
  }
  return SomebodyWanted;
}

std::string DefineEpisodeDetailCharacterText(QuestEnums::FormationCapacity capacity, const TargetGroupContext& context,
                                             bool isBanned) {
  const Rows& cards = context.Cards;
  if (cards.empty()) return isBanned ? "使用不可のキャラクタはありません" : "キャラクター指定はありません。";
  const TargetGroupModel& group = *context.Group;
  const CharacterCardModel& first = *cards.front();
  const int count = int(cards.size());
  const std::string wish = isBanned ? "" : "を選択してください";
  switch (context.Type) {
    case Kind::Character:
      return Join(CharacterNames(cards), "、");
    case Kind::Series:
      return Or(SeriesNames(cards), "所属") + wish;
    case Kind::Attribute:
      return Or(AttributeNames(cards)) + wish;
    case Kind::Attitude:
      return Or(AttitudeNames(cards), "タイプ") + wish;
    case Kind::Card:
      return "";
    case Kind::Mix:
      break;
  }
  const int fighters = int(capacity) / 100;
  if (context.IsCharacterGroupIncluded) {
    if (fighters != count) return "";
    if (count == 1) return MixOf(group, first, "/", "タイプ/", true);
    std::string lines;
    for (const CharacterCardModel* card : cards) lines += MixOf(group, *card, "所属/", "タイプ/", true) + "\n";
    return lines;
  }
  if (count == 1) return MixOf(group, first, "所属/", "タイプ/", false);
  std::string text;
  if (group.SeriesGroupId >= 1) text += With(SeriesNames(cards), "所属/") + "\n";
  if (group.AttributeGroupId >= 1) text += With(AttributeNames(cards), "/") + "\n";
  if (group.AttitudeGroupId >= 1) text += With(AttitudeNames(cards), "タイプ/");
  return text;
}

std::vector<const CharacterCardModel*> FindCharacterCardModelsFrom(int tagId) {
  std::set<int> groups;
  for (const TagGroupModel& row : TagGroupMap) {
    if (row.TagId == tagId) groups.insert(row.TagGroupId);
  }
  std::vector<const CharacterCardModel*> cards = FetchValidMdCharacterCards();
  std::erase_if(cards, [&](const auto* card) { return !groups.contains(LookOf(*card).TagGroupId); });
  return cards;
}
