#include "game/guild/show/guild_player_popups.h"

#include <limits>

#include "game/core/preference.h"
#include "game/gui/loading.h"
#include "game/gui/popup_samples.h"
#include "game/player/sample_data.h"

// The last options of the search.
constexpr int EveryLevel = 3, Everybody = 2;

static GuildManager& Guilds() { return App::Get<GuildManager>(); }

void GuildPlayerSearchPopup::Created() {
  levelRadioButton.SetTexts({"Lv.1〜20", "Lv.21〜50", "Lv.51以上", "すべて"});
  joinedRadioButton.SetTexts({"加入中", "未加入", "すべて"});
  RestoreAndKeep(levelRadioButton, Preference<int>("GuildPlayerSearch_level"), EveryLevel);
  RestoreAndKeep(joinedRadioButton, Preference<int>("GuildPlayerSearch_joined"), Everybody);
  searchButton.OnClick([this] { return Search(); });
}

Task<> GuildPlayerSearchPopup::Search() {
  using Levels = GuildManager::Levels;
  constexpr Levels ranges[] = {{1, 20}, {21, 50}, {51, std::numeric_limits<int>::max()}};
  const int level = levelRadioButton.Index, joined = joinedRadioButton.Index;
  const auto levels = level < EveryLevel ? std::optional(ranges[level]) : std::nullopt;
  const auto isInGuild = joined < Everybody ? std::optional(joined == 0) : std::nullopt;
  const auto found = co_await Busy(Guilds().RequestSearchPlayer(nameField.Get(), levels, isInGuild));
  if (found) co_await Open<GuildSearchPlayerResultPopup>(*found);
}

void GuildSearchPlayerResultPopup::Fill(UserCaches users) {
  std::erase_if(users, [](const UserCacheModel& user) { return Guilds().GetGuildMember(user.Id); });
  message.Show(users.empty());
  list.List::Show(std::move(users), [this](GuildSearchPlayerResultCell& cell, const UserCacheModel& user) {
    cell.Fill(user);
    cell.sendInviteButton.OnClick([this, code = user.Id] { return SendInvite(code); });
  });
}

Task<> GuildSearchPlayerResultPopup::SendInvite(std::string userCd) {
  co_await Busy(Guilds().RequestSendDraftInvite(userCd));
  list.Refill();
}

extern constexpr PopupSamples GuildPlayerSamples = {
    Sample<GuildPlayerSearchPopup>,
    {"GuildSearchPlayerResultPopup",
     [](PopupManager& by) { by.Run(by.Open<GuildSearchPlayerResultPopup>(SampleUsers())); }, true}};
