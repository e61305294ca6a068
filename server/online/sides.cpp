#include "server/online/sides.h"

#include "engine/base/crypto.h"
#include "engine/device/random.h"
#include "game/core/collections.h"
#include "game/deck/lineup.h"
#include "game/player/league_ranks.h"
#include "server/battleships.h"
#include "server/leagues.h"

namespace {

PvpParticipants Bare(World& world, const Account& account) {
  return {.UserCd = account.UserId,
          .UserName = account.Info.UserName(),
          .Level = account.Info.Level(),
          .AchievementId = account.Info.AchievementId(),
          .GuildName = GuildNameOf(world, account),
          .Rank = -1};
}

UserLeagueModel RecordOf(const Account& account, MiscEnums::LeagueType league) {
  const UserLeagueModel* record = FindRecord(account.Info.Leagues, league);
  return record ? *record : UserLeagueModel{.LeagueType = league};
}

std::string NumbersOf(std::string_view bytes) {
  std::vector<int> numbers;
  for (const unsigned char byte : bytes) numbers.push_back(byte);
  return ToJson(numbers);
}

}  // namespace

PvpParticipants SideOf(World& world, const Account& account, const UserDeckModel* deck, MiscEnums::LeagueType league,
                       int battleShipId) {
  PvpParticipants side = Bare(world, account);
  side.Rank =
      PlaceIn(battleShipId > 0 ? ShipStandings(world, battleShipId) : StandingsOf(world, league), account.UserId);
  const auto card = [&](const std::string& code) {
    return FindBy(account.Characters, &UserCharacterModel::ObjectCd, code);
  };
  side.FavoriteCharacter = card(account.Info.FavoriteCharacterCd());
  side.SecretCards = account.Library.LibrarySecretCards;
  if (deck) side.Slots = deck->Slots;
  for (const UserDeckSlotModel& slot : side.Slots) {
    for (const std::string& code : {slot.CharacterCd, LinkOf(slot, 0), LinkOf(slot, 1)}) {
      if (const auto held = card(code)) side.Characters.push_back(held);
    }
  }
  if (!side.FavoriteCharacter && !side.Characters.empty()) side.FavoriteCharacter = side.Characters.front();
  side.League = RecordOf(account, league);
  return side;
}

PvpParticipants ExhibitionSideOf(World& world, const Account& account) {
  PvpParticipants side = Bare(world, account);
  side.League = RecordOf(account, MiscEnums::LeagueType::ALeague);
  side.Characters = ExhibitionCards(true);
  for (const auto& card : side.Characters) side.Slots.push_back({.CharacterCd = card->ObjectCd});
  if (!side.Characters.empty()) side.FavoriteCharacter = side.Characters.front();
  return side;
}

std::pair<std::string, std::string> IssueTicket(World& world, Ticket ticket) {
  const std::string iv = RandomBytes(16);
  const std::string key = ticket.UserCd, text = ticket.Transaction = ToHex(RandomBytes(24));
  ticket.Transaction += NumbersOf(iv);
  world.Add(Tickets, key, std::move(ticket));
  return {iv, text};
}

std::optional<Ticket> TakeTicket(CallContext& context) {
  const auto ticket = context.World.Read(Tickets, context.Player.UserId);
  if (!ticket || ticket->Transaction != context.Text("data") + context.Text("iv")) return std::nullopt;
  Ticket taken = *ticket;
  context.World.Remove(Tickets, context.Player.UserId);
  return taken;
}
