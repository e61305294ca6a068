#include "server/gifts.h"

#include <algorithm>
#include <limits>

#include "engine/device/random.h"
#include "game/core/collections.h"
#include "game/core/display_texts.h"
#include "game/core/server_timer.h"
#include "game/enums/tutorial_enums.h"
#include "game/master/card_rows.h"
#include "game/player/item_manager.h"
#include "server/library.h"
#include "server/titles.h"

namespace {

template <class T>
void TellAdded(HeapOptional<Diff<T>>& news, std::shared_ptr<T> added) {
  OrNew(news).Added.push_back(std::move(added));
}

void TellChanged(HeapOptional<Diff<UserItemModel>>& news, const Diff<UserItemModel>& change) {
  if (!news) news.emplace().Updated.emplace();
  news->Added.insert(news->Added.end(), change.Added.begin(), change.Added.end());
  if (change.Updated) news->Updated->insert(news->Updated->end(), change.Updated->begin(), change.Updated->end());
}

void AddCoins(UserInfoModel& info, int amount) {
  int& coins = OrNew(info.Friend).Coin.Amount;
  coins = Plus(coins, amount);
}

bool GiveItem(CallContext& context, int id, int amount, UserResponse& answer) {
  UserInfoModel& info = context.Player.Info;
  const auto add = [&](auto& held) {
    using Count = std::remove_cvref_t<decltype(*held)>;
    held = Count(std::min<std::int64_t>(std::int64_t(held.value_or(0)) + amount, std::numeric_limits<Count>::max()));
  };
  if (id == ItemConst::MarkaId) return add(info.gold), true;
  if (id == ItemConst::FreeGemId) return add(info.freeGem), true;
  if (id == ItemConst::PaidGemId) return add(info.paidGem), true;
  if (id == ItemConst::FriendMedal) return AddCoins(info, amount), true;
  TellChanged(answer.Items, context.Spend(id, -amount));
  return true;
}

bool GiveCards(CallContext& context, const ContentableCardModel& card, int count, UserResponse& answer) {
  Account& player = context.Player;
  const std::int64_t room = Owned(player, {ContentType::CardFrame}) - std::ssize(player.Characters);
  if (!CharacterCardMap.Find(card.CharacterCardId) || count > room) return false;
  for (int i = 0; i < count; ++i) {
    player.Characters.push_back(MakeCard(card));
    TellAdded(answer.Characters, player.Characters.back());
  }
  if (Discover(player, card.CharacterCardId)) answer.Libraries = LibraryOf(player);
  AwardTitles(context.World, player, answer);
  return true;
}

bool GiveTitle(Account& player, int id, UserResponse& answer) {
  auto& titles = player.Library.LibraryAchievements;
  if (FindBy(titles, &UserLibraryAchievement::AchievementId, id)) return true;
  titles.push_back({.AchievementId = id, .RegisterDate = ServerDate()});
  NoteNew(player, LibraryEnums::Type::Achievement, id);
  answer.Libraries = LibraryOf(player);
  return true;
}

bool GiveCustomizeItem(Account& player, int id, UserResponse& answer) {
  if (FindBy(player.CustomizeItems, &UserCustomizeItem::CustomizeItemId, id)) return true;
  const auto item = std::make_shared<UserCustomizeItem>();
  item->CustomizeItemId = id;
  item->RegisterDate = ServerDate();
  item->IsNew = true;
  player.CustomizeItems.push_back(item);
  TellAdded(answer.CustomizeItems, item);
  return true;
}

}  // namespace

std::shared_ptr<UserCharacterModel> MakeCard(const ContentableCardModel& card) {
  const CharacterCardModel& row = CharacterCardMap.OrFirst(card.CharacterCardId);
  const auto level = [](int given, auto skill) { return skill > 0 ? std::max(given, 1) : 0; };
  const auto* look = CharacterSeriesAppearanceMap.Find(row.CharacterAppearanceId);
  auto made = std::make_shared<UserCharacterModel>();
  made->ObjectCd = "c" + RandomUuid();
  made->CharacterCardId = card.CharacterCardId;
  made->Level = std::max(card.Level, 1);
  for (const CardLevelGroupModel& step : CardLevelGroupMap.Find(look ? look->CardLevelGroupId : 0)) {
    if (step.Level == made->Level) made->Exp = step.Exp;
  }
  made->LimitBreak = card.LimitBreakSheetClear;
  made->AbilityLevel1 = level(card.Ability1Level, row.AbilityId1);
  made->AbilityLevel2 = level(card.Ability2Level, row.AbilityId2);
  made->AbilityLevel3 = level(card.Ability3Level, row.AbilityId3);
  made->SpecialAttackLevel = level(card.SpecialAttackLevel, row.SpecialAttackId);
  made->overdriveAttackLevel = level(card.OverdriveAttackLevel, row.OverdriveAttackId);
  made->RegisterDate = ServerDate();
  return made;
}

bool Discover(Account& player, int characterCardId) {
  auto& library = player.Library.LibraryCharacters;
  if (FindBy(library, &UserLibraryCharacter::CharacterCardId, characterCardId)) return false;
  library.push_back({.CharacterCardId = characterCardId, .RegisterDate = ServerDate()});
  NoteNew(player, LibraryEnums::Type::Card, characterCardId);
  return true;
}

std::shared_ptr<UserLoginBonusModel> LoginBonusOf(Account& player, int id) {
  if (const auto known = FindBy(player.LoginBonuses, &UserLoginBonusModel::LoginBonusId, id)) return known;
  const auto bonus = std::make_shared<UserLoginBonusModel>();
  bonus->Id = Format("b{0}", id);
  bonus->LoginBonusId = id;
  player.LoginBonuses.push_back(bonus);
  return bonus;
}

bool Give(CallContext& context, const ContentContextModel& content, UserResponse& answer) {
  Account& player = context.Player;
  const int id = content.ContentId, amount = content.Amount;
  if (amount < 1) return false;
  switch (content.ContentType) {
    case ContentType::Card:
      return GiveCards(context, {.CharacterCardId = id}, amount, answer);
    case ContentType::Contentable:
      return ContentableCardMap.Find(id) && GiveCards(context, *ContentableCardMap.Find(id), amount, answer);
    case ContentType::Achievement:
      return GiveTitle(player, id, answer);
    case ContentType::Item:
      return ItemMap.Find(id) && GiveItem(context, id, amount, answer);
    case ContentType::Customized:
      return GiveCustomizeItem(player, id, answer);
    case ContentType::LoginBonus:
      TellAdded(answer.LoginBonuses, LoginBonusOf(player, id));
      return true;
    case ContentType::Mission:
      for (const MissionModel& mission : MissionMap) {
        if (mission.MissionGroupId == id)
          player.Missions.push_back({.MissionId = mission.MissionId, .Count = 0, .Date = ServerDate()});
      }
      return true;
    case ContentType::CardFrame:
      OrNew(player.Info.LimitCount).Character += amount;
      return true;
    case ContentType::LeagueMission:
      break;
  }
  return false;
}

std::int64_t Owned(const Account& player, const ContentContextModel& content) {
  const int id = content.ContentId;
  switch (content.ContentType) {
    case ContentType::Card:
      return std::ranges::count(player.Characters, id, &UserCharacterModel::CharacterCardId);
    case ContentType::Achievement:
      return std::ranges::count(player.Library.LibraryAchievements, id, &UserLibraryAchievement::AchievementId);
    case ContentType::Item: {
      if (const auto held = InPurse(player.Info, id)) return *held;
      const auto item = FindBy(player.Items, &UserItemModel::ItemId, id);
      return item ? item->Count : 0;
    }
    case ContentType::Customized:
      return std::ranges::count(player.CustomizeItems, id, &UserCustomizeItem::CustomizeItemId);
    case ContentType::CardFrame:
      return player.Info.LimitCount ? player.Info.LimitCount->Character : 0;
    case ContentType::Contentable:
    case ContentType::LoginBonus:
    case ContentType::Mission:
    case ContentType::LeagueMission:
      break;
  }
  return 0;
}

bool Pay(CallContext& context, const ContentContextModel& price, UserResponse& answer) {
  const int id = price.ContentId, amount = price.Amount;
  if (price.ContentType != ContentType::Item || amount < 0 || Owned(context.Player, price) < amount) return false;
  if (amount == 0) return true;
  UserInfoModel& info = context.Player.Info;
  if (!InPurse(info, id)) {
    TellChanged(answer.Items, context.Spend(id, amount));
    return true;
  }
  if (id == ItemConst::MarkaId) return *info.gold -= amount, true;
  if (id == ItemConst::FriendMedal) return AddCoins(info, -amount), true;
  const std::int64_t free = id == ItemConst::PaidGemId ? 0 : std::min<std::int64_t>(info.FreeGem(), amount);
  info.freeGem = info.FreeGem() - free;
  info.paidGem = info.PaidGem() - (amount - free);
  return true;
}

std::shared_ptr<PresentModel> SendPresent(Account& player, const ContentContextModel& content, std::string message) {
  auto present = std::make_shared<PresentModel>();
  present->Id = RandomUuid();
  present->UserCd = player.UserId;
  present->ContentType = content.ContentType;
  present->ContentId = content.ContentId;
  present->ContentAmount = content.Amount;
  present->PresentDate = ServerDate();
  present->Message = std::move(message);
  player.Presents.push_back(present);
  return present;
}

void NoteTutorialEnd(Account& player) {
  if (player.Info.TutorialStep == TutorialConst::FinishStep && !player.Info.tutorialCompleteDate)
    player.Info.tutorialCompleteDate = ServerDate();
}

bool IsWaiting(const PresentModel& present) {
  return !present.IsReceived() && IsWithinDuration("", present.ReceivableDate);
}
