// The exchange shops as the player finds them, and what is exchanged there.
#pragma once
#include "engine/base/signal.h"
#include "game/collection/exchange_rules.h"
#include "game/core/feature_manager.h"
#include "game/net/call.h"
#include "game/player/contents.h"
#include "game/player/user_response.h"

struct UserExchangeResultModel : UserResponse {
  RECORD_OF(UserResponse, (int, ExchangeShopId, "exchangeShopId"),
            (Contents, PresentedContexts, "presentedContexts"))  // waits in the present box: there was no room
};

class ExchangeManager : public FeatureManager {
 public:
  const std::vector<UserExchangeModel>& GetUserExchangeModels() const { return _exchanges; }
  Value<bool> ShouldBadge;  // some shop has something free, or something to show

  Task<bool> LoadUserDataOnDemand();  // what the server knows by now
  Task<std::optional<UserExchangeResultModel>> Exchange(int shopId, int productId, std::int64_t units);
  Task<bool> AddCardFrame(ExchangeShopProductModel product);  // more room for cards

  Task<> LoadUserData(Caller by) override;
  void Merge(const UserResponse& news) override;
  void Reset() override;

 private:
  std::optional<UserExchangeResultModel> TakeOver(Answer<UserExchangeResultModel> answer, int productId,
                                                  std::int64_t units);
  std::vector<UserExchangeModel> _exchanges;
};

// What pays in a shop, and how much of it the player has.
std::int64_t MedalsOf(const UserExchangeModel& shop);

// Why an exchange need not even be asked for.
struct ExchangeRefusal {
  const char *Title, *Message;
};
std::optional<ExchangeRefusal> ValidateBeforeExchangeRequest(int shopId, int productId);
