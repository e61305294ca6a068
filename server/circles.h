// Who is friends with whom, and what friends do for each other.
#pragma once
#include "game/social/friend_models.h"
#include "server/endpoints.h"

// What binds a player to another one. Both have one.
struct Tie {
  RECORD((std::string, UserCd, "userCd"), (FriendStatus, Status, "status"), (std::string, Since, "since"),
         (bool, IsNew, "isNew"))  // a friend of whom the player has not been told
};
struct Circle {
  RECORD((std::vector<Tie>, Ties, "ties"), (int, Day, "day"),  // until which residents have asked and helped
         (std::vector<std::string>, Offered, "offered"),       // the fighters that the player could last take along
         (std::vector<std::string>, Helped, "helped"))  // whom the player's own has helped for the waiting medals
  int Count(FriendStatus status) const { return int(std::ranges::count(Ties, status, &Tie::Status)); }
};
inline constexpr Kind<Circle> Circles{"circle"};  // by the player's id

Circle& CircleOf(World& world, const std::string& player);
inline std::string OfferOf(const Account& owner, const std::string& characterCd) {
  return owner.UserId + "/" + characterCd;
}
// Binds two players: when one applies, the other one has a request.
void Bind(World& world, const std::string& player, const std::string& other, FriendStatus status);
void Part(World& world, const std::string& player, const std::string& other);
// A status of the friend errors when one of the two has no room for a friend, or 0.
int WhyNotFriends(World& world, const Account& player, const Account& other);

// What residents have done since the player was last here: answered requests, asked for friendship, taken the player's
// fighter along.
void Mingle(Visit& visit);
// Medals for somebody whose fighter the player takes along.
void Thank(Visit& visit, const std::string& lender);
// New friends and those who ask for friendship; the player's own code while medals wait.
std::vector<std::string> FriendNotices(World& world, const std::string& player);
// Others without a tie to the player, those of about the same level first.
std::vector<std::shared_ptr<const Account>> Strangers(Visit& visit);
