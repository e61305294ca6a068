// Effects over the user interface end by themselves, or with the node that they lie on.
#include <gtest/gtest.h>

#include "game/core/stage.h"
#include "game/gui/ui_effect_manager.h"
#include "tests/flow/client.h"

TEST(UIEffects, EndByThemselvesOrWithWhatTheyLieOn) {
  Client client;
  client.ToTitle();
  App::Scope scope(client.Game);
  auto& effects = App::Get<UIEffectManager>();
  Node& layer = App::Get<Stage>().Effects;
  Node& icon = client.Game.Root().Add<Node>("icon");

  effects.Run(effects.Play(UIEffects::TrainingStart));
  effects.Run(effects.Play(UIEffects::QuestLevelUp, &icon));
  const Ref<UIEffect> stays = effects.Stay(UIEffects::IconkiraSR, icon);
  client.By.Sleep(0.3f);
  EXPECT_EQ(layer.Children().size(), 2u);
  effects.HideAll();
  EXPECT_FALSE(stays->IsShown());
  effects.DisplayAll();
  client.By.Sleep(3);
  EXPECT_TRUE(layer.Children().empty());
  ASSERT_TRUE(stays);
  icon.Destroy();
  EXPECT_FALSE(stays);

  effects.Run(effects.Play(UIEffects::TrainingStart));
  ReturnToTitle();
  client.By.Sleep(0.3f);
  EXPECT_TRUE(layer.Children().empty());
}
