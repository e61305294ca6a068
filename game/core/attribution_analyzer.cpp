#include "game/core/attribution_analyzer.h"

#include "engine/device/device.h"
#include "engine/scene/app.h"
#include "game/core/settings.h"

void AttributionAnalyzer::TrackTutorialCompleteEvent() {
  App::Get<Attribution>().Track(Settings().Plain().TutorialCompleteEvent);
}

void AttributionAnalyzer::TrackPurchaseEvent(const std::string& event, double amount, const std::string& transactionId,
                                             const std::string& currency) {
  App::Get<Attribution>().TrackPurchase(event.empty() ? Settings().Plain().PurchaseEvent : event, amount,
                                        currency.empty() ? "JPY" : currency, transactionId);
}
