#include "game/guild/guild_manager.h"

#include <algorithm>

#include "engine/base/format.h"
#include "game/card/limit_break_rules.h"
#include "game/character/card_make.h"
#include "game/core/collections.h"
#include "game/core/display_texts.h"
#include "game/core/record_changes.h"
#include "game/player/user_info_model.h"
#include "game/player/user_manager.h"

namespace {

HeapOptional<UserInfoModel>& Myself() { return App::Get<UserManager>().GetUser().Info; }

// The player's own card is the one of the record. False when it is gone.
bool Prepare(GuildOfferModel& offer) {
  const UserModel& user = App::Get<UserManager>().GetUser();
  if (user.Info && offer.TargetPlayerCd == user.Info->UserId())
    offer.UserCharacterModel = user.GetCharacter(offer.TargetUserCharacterId);
  return offer.UserCharacterModel != nullptr;
}

}  // namespace

std::string TextOf(const GuildTopNoticeModel& notice) {
  using enum GuildTopNoticeModel::NoticeType;
  if (notice.Type == JoinGuild) return Format("{0}に加入しました！", App::Get<GuildManager>().MyGuildName());
  if (notice.Type == DissolveGuild) return Format("{0}は解散しました。", notice.Value);
  if (notice.Type != KickGuild) return "";
  return Format("{0}を除名されました。\n新たな同盟の設立/加入を行ってください。", notice.Value);
}

// ---- what is known ---------------------------------------------------------------------------------------------

std::string GuildManager::MyCode() { return Myself() ? Myself()->UserId() : ""; }

bool GuildManager::IsJoinedGuild() const { return _data.Guild || (Myself() && Myself()->GuildId.value_or(0) > 0); }

const GuildMemberModel* GuildManager::GetGuildMember(std::string_view userCd) const {
  return FindBy(_data.Members, &GuildMemberModel::UserCd, userCd);
}

const UserCacheModel* GuildManager::GetCachedUser(const std::string& userCd) const {
  const auto found = _data.Users.find(userCd);
  return found == _data.Users.end() ? nullptr : &found->second;
}

bool GuildManager::IsInvited(std::string_view userCd) const {
  return FindBy(_data.Invites, &GuildDraftInviteModel::UserCd, userCd) != nullptr;
}

bool GuildManager::HasRequested(int guildId) const {
  return std::ranges::any_of(_data.Requests, [&](const UserGuildDraftRequestModel& request) {
    return request.GuildId == guildId && request.UserCd == MyCode();
  });
}

std::vector<GuildOfferModel> GuildManager::GuildOffers() const {
  std::vector<GuildOfferModel> open;
  std::ranges::copy_if(_data.Offers, std::back_inserter(open), [](const GuildOfferModel& offer) {
    return !IsWon(*offer.UserCharacterModel, offer.LimitBreakSheet, offer.EnemyPanelNum);
  });
  return open;
}

const GuildOfferModel* GuildManager::GetGuildOffer(std::string_view characterCd, int sheet, int panel) const {
  const auto found = std::ranges::find_if(_data.Offers, [&](const GuildOfferModel& offer) {
    return offer.TargetUserCharacterId == characterCd && offer.LimitBreakSheet == sheet && offer.EnemyPanelNum == panel;
  });
  return found == _data.Offers.end() ? nullptr : &*found;
}

std::string GuildManager::GetGuildName(int guildId) const { return GetOrDefault(_data.GuildNames, guildId); }

GuildPlayer GuildManager::PlayerOf(const std::string& userCd) const {
  const UserCacheModel* user = GetCachedUser(userCd);
  return user ? PlayerOf(*user) : GuildPlayer();
}

GuildPlayer GuildManager::PlayerOf(const UserCacheModel& user) const {
  GuildPlayer player{
      .PlayerName = user.UserName, .Level = user.Level, .GuildName = GetGuildName(user.GuildId.value_or(0))};
  if (!user.LastLoginDate.empty()) player.LastLogin = DefineDateToString(user.LastLoginDate);
  auto card = FavoriteCharacterOf(user);
  const auto* first = user.Characters.empty() ? nullptr : CharacterCardMap.Find(user.Characters[0].CharacterCardId);
  if (!card && first) card = CreateByCatalog(*first);
  if (card) player.UserCharacter = std::make_shared<UserCharacterModel>(std::move(*card));
  return player;
}

DateTime GuildManager::PenaltyEndDateTime() const {
  return ParseDate(_data.PenaltyEnd, ServerDateFormat).value_or(DateTime());
}

std::string GuildManager::PenaltyText() const {
  return Format("ペナルティタイム中です\n{0} までは\n加入/設立はできません",
                FormatDate(PenaltyEndDateTime(), "yyyy/MM/dd HH:mm:ss"));
}

std::string GuildManager::PendingRequest() const {
  const std::string since = Myself() ? Myself()->GuildSupportRequestDate() : "";
  return IsTargetTimeWithinSameDay(since, "yyyy/MM/dd HH:mm:ss") ? since : "";
}

// ---- storing answers -------------------------------------------------------------------------------------------

// Also sets the guild in the player's record, which the rest of the game reads.
void GuildManager::SetGuild(std::optional<GuildModel> guild) {
  if (Myself()) Myself()->GuildId = guild ? guild->Id : 0;
  if (guild) _data.GuildNames[guild->Id] = guild->Name;
  if (guild && guild == _data.Guild) return;
  _data.Guild = std::move(guild);
  RecordChanged();
  OnUpdateMyGuild.Raise();
}

// Clears the guild's data after the player has left. If there was no guild, the player's own requests stay.
void GuildManager::Forget(const std::string& penaltyEnd) {
  _data.PenaltyEnd = penaltyEnd;
  if (Myself()) Myself()->GuildId = 0;
  if (!_data.Guild) return;
  _data.Guild.reset();
  _data.Members.clear();
  _data.Invites.clear();
  _data.Requests.clear();
  _data.Chats.clear();
  _data.Offers.clear();
  RecordChanged();
  OnUpdateMyGuild.Raise();
  OnUpdateMyGuildMembers.Raise();
}

// A new name or card also shows in the chat.
void GuildManager::TakeUsers(const UserCaches& users) {
  for (const UserCacheModel& user : users) {
    UserCacheModel& held = _data.Users[user.Id];
    if (!held.Id.empty() && held != user) RecordChanged();
    held = user;
  }
}

void GuildManager::TakeOffers(const std::vector<GuildOfferModel>& offers) {
  const auto open = [this] { return std::ranges::count(_data.Offers, 0, &GuildOfferModel::HaveYouPlayed); };
  const auto before = open();
  _data.Offers = offers;
  std::erase_if(_data.Offers, [](GuildOfferModel& offer) { return !Prepare(offer); });
  if (open() != before) RecordChanged();
}

void GuildManager::ReplaceChat(const GuildChats& chats) {
  _data.Chats.clear();
  for (const GuildChatModel& chat : chats) _data.Chats.emplace(chat.Sequence, chat);
  OnReplaceChatMessage.Raise();
}

void GuildManager::MergeChat(const GuildChats& chats, ChatOrder order) {
  GuildChats news;
  for (const GuildChatModel& chat : chats) {
    if (_data.Chats.emplace(chat.Sequence, chat).second) news.push_back(chat);
  }
  if (!news.empty()) (order == Newer ? OnReceiveNewerChatMessage : OnReceiveOlderChatMessage).Raise(news);
}
