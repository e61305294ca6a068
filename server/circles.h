// Friendships, and what friends do for each other.
#pragma once
#include "game/social/friend_models.h"
#include "server/endpoints.h"

// The relation of a player to another one. Each of the two has a record.
struct Tie {
  RECORD((std::string, UserCd, "userCd"), (FriendStatus, Status, "status"), (std::string, Since, "since"),
         (bool, IsNew, "isNew"))  // the player has not been told about this friend
};
struct Circle {
  RECORD((std::vector<Tie>, Ties, "ties"), (int, Day, "day"),  // the last day for which residents have acted
         (std::vector<std::string>, Offered, "offered"),       // the fighters that were last offered to the player
         (std::vector<std::string>, Helped,
          "helped"))  // players helped by this player's fighter, for the waiting medals
  int Count(FriendStatus status) const { return int(std::ranges::count(Ties, status, &Tie::Status)); }
};
inline constexpr Kind<Circle> Circles{"circle"};  // by the player's id

Circle& CircleOf(World& world, const std::string& player);
inline std::string OfferOf(const Account& owner, const std::string& characterCd) {
  return owner.UserId + "/" + characterCd;
}
// Sets the relation of two players. If one has asked, the other gets a request.
void Bind(World& world, const std::string& player, const std::string& other, FriendStatus status);
void Part(World& world, const std::string& player, const std::string& other);
// 0, or a status of the friend errors when one of the two has no room.
int WhyNotFriends(World& world, const Account& player, const Account& other);

// Catches up on what residents did since the player's last call: they answer requests, ask for friendship and borrow
// the player's fighter.
void Mingle(CallContext& context);
// Gives medals to the owner of a borrowed fighter.
void Thank(CallContext& context, const std::string& lender);
// New friends and requests, for the badge. Contains the player's own id while medals wait.
std::vector<std::string> FriendNotices(World& world, const std::string& player);
// Players without a relation to this one, those of a similar level first.
std::vector<std::shared_ptr<const Account>> Strangers(CallContext& context);
