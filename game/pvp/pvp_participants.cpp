#include "game/pvp/pvp_participants.h"

#include "engine/base/format.h"
#include "engine/base/log.h"
#include "game/character/card_make.h"
#include "game/core/collections.h"
#include "game/guild/guild_manager.h"
#include "game/master/pvp_rows.h"
#include "game/player/league_ranks.h"
#include "game/player/library_rules.h"
#include "game/player/user_info_model.h"
#include "game/player/user_model.h"

using MiscEnums::LeagueType;

namespace {

using Card = PvpParticipants::Card;

// The messages of the room. Required members are optional here, so that a missing one is noticed.
struct RoomCard {
  RECORD((std::optional<std::string>, Id, "_id"), (std::optional<int>, CharacterCardId, "character_card_id"),
         (std::optional<int>, Exp, "exp"), (std::optional<int>, Level, "level"),
         (std::optional<int>, LimitBreak, "limitBreak"), (std::optional<int>, Ability1, "ability_1_level"),
         (std::optional<int>, Ability2, "ability_2_level"), (std::optional<int>, SpecialAttack, "special_attack_level"),
         (std::optional<int>, OverdriveAttack, "overdrive_attack_level"))

  explicit operator bool() const {
    return Id && CharacterCardId && Exp && Level && LimitBreak && Ability1 && Ability2 && SpecialAttack &&
           OverdriveAttack;
  }
};
struct RoomSlot {
  RECORD((std::optional<std::string>, CharacterCd, "characterCd"),
         (wire::RawValue, Links, "linkCharacterCds"))  // ["c1",null]: the first of two places
};
struct RoomSecretCard {
  RECORD((int, SecretCardId, "secret_card_id"))
};
struct RoomSide {
  RECORD((std::optional<std::string>, UserCd, "userCd"), (std::optional<int>, Id, "id"),
         (std::optional<std::string>, UserName, "userName"), (std::optional<int>, AchievementId, "achievementId"),
         (std::optional<int>, Level, "level"), (std::optional<std::vector<RoomCard>>, Characters, "characters"),
         (std::optional<std::vector<RoomSlot>>, Slots, "deckSlots"),
         (std::vector<RoomSecretCard>, SecretCards, "secretCards"), (std::string, GuildName, "guildName"),
         (std::optional<RoomCard>, Favorite, "favoriteCharacter"), (std::optional<UserLeagueModel>, League, "league"),
         (std::optional<int>, Rank, "rank"))

  explicit operator bool() const {
    return UserCd && Id && UserName && AchievementId && Level && Characters && Slots &&
           std::ranges::all_of(*Characters, &RoomCard::operator bool) && (!Favorite || *Favorite);
  }
};

RoomCard ToRoom(const UserCharacterModel& card) {
  return {.Id = card.ObjectCd,
          .CharacterCardId = card.CharacterCardId,
          .Exp = card.Exp,
          .Level = card.Level,
          .LimitBreak = card.LimitBreak,
          .Ability1 = card.AbilityLevel1,
          .Ability2 = card.AbilityLevel2,
          .SpecialAttack = card.SpecialAttackLevel,
          .OverdriveAttack = card.overdriveAttackLevel};
}

Card FromRoom(const RoomCard& card) {
  auto made = std::make_shared<UserCharacterModel>();
  made->ObjectCd = *card.Id;
  made->CharacterCardId = *card.CharacterCardId;
  made->Exp = *card.Exp;
  made->Level = *card.Level;
  made->LimitBreak = *card.LimitBreak;
  made->AbilityLevel1 = *card.Ability1;
  made->AbilityLevel2 = *card.Ability2;
  made->SpecialAttackLevel = *card.SpecialAttack;
  made->overdriveAttackLevel = *card.OverdriveAttack;
  return made;
}

// The card codes in the list. Empty for null, a free place.
std::vector<std::string> LinksIn(const wire::RawValue& list) {
  std::string text = ToJson(list);
  std::erase_if(text, [](char letter) { return letter == '[' || letter == ']' || letter == '"'; });
  std::vector<std::string> links = Split(text, ',');
  links.resize(std::min(links.size(), LinksOfSlot));
  std::ranges::replace(links, "null", "");
  return links;
}

RoomSide ToRoom(const PvpParticipants& side) {
  RoomSide sent{.UserCd = side.UserCd,
                .Id = side.Id,
                .UserName = side.UserName,
                .AchievementId = side.AchievementId,
                .Level = side.Level,
                .Characters = std::vector<RoomCard>(),
                .Slots = std::vector<RoomSlot>(),
                .GuildName = side.GuildName,
                .League = side.League,
                .Rank = side.Rank};
  for (const Card& card : side.Characters) sent.Characters->push_back(ToRoom(*card));
  for (const UserDeckSlotModel& slot : side.Slots) {
    const std::string first = LinkOf(slot, 0), second = LinkOf(slot, 1);
    sent.Slots->push_back({.Links = {ToMessagePack(std::vector{first, second})}});
    if (!slot.CharacterCd.empty()) sent.Slots->back().CharacterCd = slot.CharacterCd;
  }
  for (const UserLibrarySecretCard& card : side.SecretCards) sent.SecretCards.push_back({card.SecretCardId});
  if (side.FavoriteCharacter) sent.Favorite = ToRoom(*side.FavoriteCharacter);
  return sent;
}

std::string TitleName(int achievementId) {
  const AchievementModel* title = achievementId > 0 ? AchievementMap.Find(achievementId) : nullptr;
  return title ? title->AchievementName : "";
}

PvpParticipants FromRoom(const RoomSide& told) {
  PvpParticipants side{.UserCd = *told.UserCd,
                       .UserName = *told.UserName,
                       .Level = *told.Level,
                       .AchievementId = *told.AchievementId,
                       .GuildName = told.GuildName,
                       .League = told.League.value_or(UserLeagueModel{.LeagueType = LeagueType::ALeague}),
                       .Rank = told.Rank.value_or(-1)};
  side.Id = *told.Id;
  side.AchievementName = TitleName(side.AchievementId);
  for (const RoomCard& card : *told.Characters) side.Characters.push_back(FromRoom(card));
  for (const RoomSlot& place : *told.Slots) {
    UserDeckSlotModel& slot = side.Slots.emplace_back();
    slot.CharacterCd = place.CharacterCd.value_or("");
    slot.linkCharacterCds = LinksIn(place.Links);
  }
  for (const RoomSecretCard& card : told.SecretCards) side.SecretCards.push_back({.SecretCardId = card.SecretCardId});
  if (told.Favorite) side.FavoriteCharacter = FromRoom(*told.Favorite);
  return side;
}

PvpParticipants Self(const UserModel& user) {
  const UserInfoModel& info = *user.Info;
  PvpParticipants self{.UserCd = info.UserId(),
                       .UserName = info.UserName(),
                       .Level = info.Level(),
                       .FavoriteCharacter = user.GetCharacter(info.FavoriteCharacterCd()),
                       .AchievementId = info.AchievementId(),
                       .GuildName = App::Get<GuildManager>().MyGuildName(),
                       .Rank = -1};
  self.AchievementName = TitleName(self.AchievementId);
  return self;
}

bool IsOrganizable(const Card& character) { return character && character->Style() != CharacterEnums::Style::Support; }

void TakeTeam(PvpParticipants& side, const UserModel& user, const UserDeckModel* deck) {
  if (!deck) return;
  side.Slots = deck->Slots;
  std::ranges::copy_if(user.MembersOf(*deck), std::back_inserter(side.OrganizableCharacters), IsOrganizable);
}

Card WithCollection(const Card& card, const std::shared_ptr<const SecretBonus>& bonus) {
  if (!card) return nullptr;
  const auto owned = std::make_shared<UserCharacterModel>(*card);
  owned->SecretCards = bonus;
  return owned;
}

}  // namespace

PvpParticipants PvpParticipants::CreateFrom(const UserModel& user, LeagueType league) {
  PvpParticipants side = Self(user);
  TakeTeam(side, user, user.GetLeagueDeck(league).get());
  const UserLeagueModel* record = FindRecord(user.Info->Leagues, league);
  side.League = record ? *record : UserLeagueModel{.LeagueType = league};
  return side;
}

PvpParticipants PvpParticipants::CreateFrom(const UserModel& user, int rank) {
  PvpParticipants side = Self(user);
  TakeTeam(side, user, user.GetBattleShipDeck().get());
  side.League.emplace();
  side.Rank = rank;
  return side;
}

PvpParticipants PvpParticipants::CreateFrom(const UserModel& user, Cards organizable) {
  PvpParticipants side = Self(user);
  side.FavoriteCharacter = organizable.empty() ? nullptr : organizable.front();
  for (const Card& card : organizable) side.Slots.push_back({.CharacterCd = card->ObjectCd});
  side.OrganizableCharacters = side.Characters = std::move(organizable);
  side.League.emplace();
  return side;
}

void PvpParticipants::Setup() {
  AchievementName = TitleName(AchievementId);
  const auto bonus = std::make_shared<const SecretBonus>(SecretBonusOf(SecretCards));
  FavoriteCharacter = WithCollection(FavoriteCharacter, bonus);
  for (Card& card : Characters) card = WithCollection(card, bonus);
  OrganizableCharacters.clear();
  for (const UserDeckSlotModel& slot : Slots) {
    const Card card = FindBy(Characters, &UserCharacterModel::ObjectCd, slot.CharacterCd);
    if (IsOrganizable(card)) OrganizableCharacters.push_back(card);
  }
}

void PvpParticipants::Limit(LeagueType league) {
  Limits = DefineTargetGroupContextsBy(league);
  std::erase_if(OrganizableCharacters, [=](const Card& card) { return IsCharacterBannedUnder(*card, league); });
}

Lineup PvpParticipants::Team() const {
  return LineupOf(
      Slots, [this](const std::string& code) { return FindBy(Characters, &UserCharacterModel::ObjectCd, code).get(); });
}

PvpParticipants::Cards PvpParticipants::Chosen(const std::vector<std::string>& characterCds) const {
  Cards chosen;
  for (const std::string& code : characterCds)
    chosen.push_back(FindBy(OrganizableCharacters, &UserCharacterModel::ObjectCd, code));
  return chosen;
}

std::string ToRoomJson(const std::vector<PvpParticipants>& sides) {
  std::vector<RoomSide> sent;
  for (const PvpParticipants& side : sides) sent.push_back(ToRoom(side));
  return ToJson(sent);
}

std::vector<PvpParticipants> ParticipantsFromRoom(std::string_view json) {
  const auto told = FromJson<std::vector<RoomSide>>(json);
  if (!told || !std::ranges::all_of(*told, &RoomSide::operator bool)) {
    Log::Error("the room tells of its players what cannot be");
    return {};
  }
  std::vector<PvpParticipants> sides;
  for (const RoomSide& side : *told) sides.push_back(FromRoom(side));
  return sides;
}

PvpParticipants::Cards ExhibitionCards(bool isPlayable) {
  PvpParticipants::Cards cards;
  for (const ExhibitionModel& row : ExhibitionMasters) {
    if (row.IsPlayable != int(isPlayable)) continue;
    const ContentableCardModel& spec = ContentableCardMap.OrFirst(row.MCharacterCardId);
    auto card = std::make_shared<UserCharacterModel>(CreateCharacter({.CardId = spec.CharacterCardId,
                                                                      .Level = spec.Level,
                                                                      .LimitBreak = spec.LimitBreakSheetClear,
                                                                      .Ability1 = spec.Ability1Level,
                                                                      .Ability2 = spec.Ability2Level,
                                                                      .SpecialAttack = spec.SpecialAttackLevel,
                                                                      .OverdriveAttack = spec.OverdriveAttackLevel}));
    card->ObjectCd = std::to_string(row.MCharacterCardId);
    cards.push_back(std::move(card));
  }
  return cards;
}
