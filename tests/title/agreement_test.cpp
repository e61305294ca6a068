#include <gtest/gtest.h>

#include "tests/flow/client.h"

TEST(Agreement, TheStartButtonTellsWhatIsMissing) {
  Client client;
  client.ToTitle().Tap("startButton").Tap("newGameButton").Tap("agreementServiceButton");
  client.By.Tap("PrivacyPolicyPopup.closeButton").Tap("AgreementServicePopup.startButton").Wait("MessagePopup");
  client.By.Tap("MessagePopup.closeButton").Enter().Wait("MessagePopup").Enter().WaitGone("MessagePopup");
  client.By.Tap("privacyPolicyButton").Tap("PrivacyPolicyPopup.closeButton");
  client.By.Tap("AgreementServicePopup.startButton").WaitGone("AgreementServicePopup");
}
