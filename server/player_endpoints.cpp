// What a player asks of the server.
#include "engine/base/files.h"
#include "engine/base/log.h"
#include "game/core/server_timer.h"
#include "server/endpoints.h"

namespace {

template <class T>
Diff<T> Whole(const std::vector<std::shared_ptr<T>>& list) {
  return {.Updated = list};
}

// Everything that a new player owns stands in a file.
void Welcome(Visit& visit) {
  Account& player = visit.Player;
  const auto file = visit.Server.Content() / "newcomer.json";
  const auto text = ReadFile(file);
  const auto newcomer = text ? FromJson<Account>(*text) : std::nullopt;
  if (!newcomer) throw std::runtime_error(file.string() + " is missing or damaged");
  player.Info = newcomer->Info;
  player.Config = newcomer->Config;
  player.Characters = newcomer->Characters;
  player.Items = newcomer->Items;
  player.Decks = newcomer->Decks;
  player.CustomizeItems = newcomer->CustomizeItems;
  player.Library = newcomer->Library;
  player.Info.userId = player.UserId;
  player.Info.displayId = "H" + player.UserId;
  player.Info.TutorialStep = visit.Server.TutorialStep;
}

UserResponse Login(Visit& visit) {
  if (!visit.Player.Info.userId) Welcome(visit);
  const Account& player = visit.Player;
  UserResponse answer;
  answer.Info = player.Info;
  answer.Config = player.Config;
  answer.Characters = Whole(player.Characters);
  answer.Items = Whole(player.Items);
  answer.Quests = Whole(player.Quests);
  answer.Decks = player.Decks;
  answer.CustomizeItems = Whole(player.CustomizeItems);
  answer.LoginBonuses = Whole(player.LoginBonuses);
  answer.Libraries = player.Library;
  answer.Exchanges.emplace();
  return answer;
}

UserLibraryModel Library(Visit& visit) { return visit.Player.Library; }

UserResponse Characters(Visit& visit) {
  UserResponse answer;
  answer.Characters = Whole(visit.Player.Characters);
  return answer;
}

UserResponse Items(Visit& visit) {
  UserResponse answer;
  answer.Items = Whole(visit.Player.Items);
  return answer;
}

UserResponse Decks(Visit& visit) {
  UserResponse answer;
  answer.Decks = visit.Player.Decks;
  return answer;
}

UserResponse Quests(Visit& visit) {
  UserResponse answer;
  answer.Quests = Whole(visit.Player.Quests);
  return answer;
}

UserResponse LoginBonuses(Visit& visit) {
  UserResponse answer;
  answer.LoginBonuses = Whole(visit.Player.LoginBonuses);
  return answer;
}

UserResponse Customize(Visit& visit) {
  UserResponse answer;
  answer.CustomizeItems = Whole(visit.Player.CustomizeItems);
  return answer;
}

UserResponse Exchanges(Visit&) {
  UserResponse answer;
  answer.Exchanges.emplace();
  return answer;
}

UserResponse Nothing(Visit&) { return {}; }

}  // namespace

const Endpoints& PlayerEndpoints() {
  static const Endpoints all = [] {
    Endpoints endpoints = {
        {"user/login", Answers<Login>()},
        {"library/getUserData", Answers<Library>()},
        {"character/getUserData", Answers<Characters>()},
        {"item/getUserData", Answers<Items>()},
        {"deck/getUserData", Answers<Decks>()},
        {"quest/getUserData", Answers<Quests>()},
        {"loginBonus/list", Answers<LoginBonuses>()},
        {"customize/getUserData", Answers<Customize>()},
        {"exchange/getUserData", Answers<Exchanges>()},
        {"guild/top", Answers<Nothing>()},
        {"mission/getUserData", Answers<Nothing>()},
        {"training/getUserData", Answers<Nothing>()},
        {"banner/getUserData", Answers<Nothing>()},
    };
    AddAccountEndpoints(endpoints);
    AddCardEndpoints(endpoints);
    return endpoints;
  }();
  return all;
}
