// One call of a player. An endpoint is a function from a visit to its answer:
//
//   UserResponse UpdateMessage(Visit& visit) { visit.Player.Info.message = visit.Text("message"); … }
#pragma once
#include <set>

#include "engine/base/format.h"
#include "server/clock.h"
#include "server/game_server.h"

struct Visit {
  GameServer& Server;
  Account& Player;
  const std::map<std::string, std::string>& Form;
  int Status = Status::Success;
  std::string From = {};                    // whose machine asks, where that is known
  std::set<std::string>* Fields = nullptr;  // takes the names of those that were asked for
  bool IsCounted = false;                   // by missions: the answer tells which are done now

  std::string Text(const std::string& name) const;  // empty when it is broken
  // All whole numbers come in through these two: none is below 0, and none so large that one more would be too much.
  int Int(const std::string& name) const;
  // The numbers that a field lists, by comma or as JSON. Nothing when it is no list.
  std::optional<std::vector<int>> Ints(const std::string& name) const;

  // The cards that a field lists, by comma or as JSON: each the player's own and named once. Else nothing.
  std::optional<std::vector<std::shared_ptr<UserCharacterModel>>> Cards(const std::string& field) const;
  // A card of the player with its rows, or null.
  std::shared_ptr<UserCharacterModel> Card(const std::string& objectCd) const;
  // Takes cards away, out of the decks too, and gives them for the answer.
  std::vector<std::shared_ptr<UserCharacterModel>> Remove(const std::vector<std::string>& objectCds);

  bool Has(int itemId, int count) const;  // at least one, and so many
  // Changes how many of an item the player holds; below 0 it is a gift.
  Diff<UserItemModel> Spend(int itemId, int count);

  // Refuses the call.
  template <class Answer = UserResponse>
  Answer Refuse(int status) {
    Status = status;
    return {};
  }
};

using Endpoint = std::string (*)(Visit& visit);
using Endpoints = std::map<std::string, Endpoint>;  // by "category/function"

// How many presents wait, as some come by themselves; and which missions are done, when the call counted for any.
void TellWhatWaits(const Visit& visit, UserResponse& answer);

template <auto Function>
constexpr Endpoint Answers() {
  return [](Visit& visit) {
    auto answer = Function(visit);
    if constexpr (std::derived_from<decltype(answer), UserResponse>) {
      if (visit.Status == Status::Success) TellWhatWaits(visit, answer);
    }
    answer.SystemDate = ServerDate();
    return ToMessagePack(answer);
  };
}

const Endpoints& PlayerEndpoints();
const Endpoints& OpenEndpoints();  // for devices without an account: their visitor is nobody

void AddPlayerEndpoints(Endpoints& endpoints);
void AddAccountEndpoints(Endpoints& endpoints);
void AddCardEndpoints(Endpoints& endpoints);
void AddBattleEndpoints(Endpoints& endpoints);
void AddLimitBreakEndpoints(Endpoints& endpoints);
void AddTrainingEndpoints(Endpoints& endpoints);
void AddQuestEndpoints(Endpoints& endpoints);
void AddPresentEndpoints(Endpoints& endpoints);
void AddLoginBonusEndpoints(Endpoints& endpoints);
void AddMissionEndpoints(Endpoints& endpoints);
void AddDeckEndpoints(Endpoints& endpoints);
void AddCustomizeEndpoints(Endpoints& endpoints);
void AddShopEndpoints(Endpoints& endpoints);
void AddNewsEndpoints(Endpoints& endpoints);
void AddGachaEndpoints(Endpoints& endpoints);
void AddTransferEndpoints(Endpoints& endpoints);
void AddOpenTransferEndpoints(Endpoints& endpoints);
void AddInquiryEndpoints(Endpoints& endpoints);
void AddExchangeEndpoints(Endpoints& endpoints);
void AddLibraryEndpoints(Endpoints& endpoints);
void AddFriendEndpoints(Endpoints& endpoints);
void AddLeagueEndpoints(Endpoints& endpoints);
void AddExhibitionEndpoints(Endpoints& endpoints);
void AddGuildEndpoints(Endpoints& endpoints);
void AddGuildEntryEndpoints(Endpoints& endpoints);
void AddReliefEndpoints(Endpoints& endpoints);

std::vector<int> UnreadNews(const Visit& visit);
std::vector<int> NewProducts(Visit& visit);  // of the shop, since the player was last there
// The device that has the account now has logged in.
void EndMove(GameServer& server, Account& player);
