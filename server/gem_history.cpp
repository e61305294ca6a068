#include "server/gem_history.h"

#include <algorithm>

#include "game/core/server_timer.h"

namespace {

constexpr int Kept = 1000, OnPage = 50;

struct GemHistory {
  RECORD((std::vector<UserGemTransaction>, Entries, "entries"))  // the oldest first
};
constexpr Kind<GemHistory> Histories{"gems"};

struct Reason {
  std::string_view Call, Name;  // for all calls that start like this
};
constexpr Reason Reasons[] = {{"shop/", "Payment"},
                              {"gacha/", "Gacha"},
                              {"exchange/addCardFrame", "CardFrameAdd"},
                              {"exchange/", "Exchange"},
                              {"character/training", "Training"},
                              {"user/recoveryCredit", "Credit"},
                              {"battle/", "BattleDrop"},
                              {"", "Present"}};

}  // namespace

void NoteGems(World& world, const Account& player, const UserInfoModel& before, std::string_view call) {
  const std::int64_t free = player.Info.FreeGem() - before.FreeGem(), paid = player.Info.PaidGem() - before.PaidGem();
  if (free == 0 && paid == 0) return;
  auto& entries = world.EditOrAdd(Histories, player.UserId)->Entries;
  const auto* reason = std::ranges::find_if(Reasons, [&](const Reason& one) { return call.starts_with(one.Call); });
  const auto note = [&](std::int64_t amount, const char* action) {
    if (amount == 0) return;
    entries.push_back({.Action = action,
                       .Amount = int(amount),
                       .Reason = std::string(reason->Name),
                       .CreatedAt = UnixTime(),
                       .EntryNum = entries.empty() ? 1 : entries.back().EntryNum + 1});
  };
  note(free, free > 0 ? "Gain" : "Spend");
  note(paid, paid > 0 ? "Purchase" : "PaidSpend");
  if (entries.size() > Kept) entries.erase(entries.begin(), entries.end() - Kept);
}

std::vector<UserGemTransaction> GemHistoryOf(World& world, const Account& player, int before) {
  std::vector<UserGemTransaction> page;
  const auto history = world.Read(Histories, player.UserId);
  if (!history) return page;
  for (auto entry = history->Entries.rbegin(); entry != history->Entries.rend() && page.size() < OnPage; ++entry) {
    if (before == 0 || entry->EntryNum < before) page.push_back(*entry);
  }
  return page;
}
