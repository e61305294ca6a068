// The choice of the home screen's navigator, costume, background and music: four frames that open a list each. A choice
// is applied at once.
#pragma once
#include "engine/ui/list.h"
#include "game/gui/count_badge.h"
#include "game/gui/orbel_button.h"
#include "game/gui/scene_view.h"
#include "game/social/show/navi_chara_controller.h"

class CustomizeScrollItem : public Node {
  PARTS(Image, picture, frame)
  PARTS(Text, itemName, getRoute, checkText)
  PARTS(Node, checkImage, maskParent)
  PARTS(CountBadge, badge)

 public:
  PARTS(OrbelButton, changeButton)

  struct Entry {
    int Id = 0;  // of an item, or of a character
    std::string Name, Picture, GetRoute;
    bool IsOwned = false, IsSetting = false, IsNew = false;
  };
  void Fill(const Entry& entry, const char* worn);
};

class CustomizeView : public BaseSceneView {
  using Type = MiscEnums::CustomizeType;
  PARTS(NaviCharaController, naviChara)
  PARTS(Node, buttonsParent, listParent)
  PARTS(OrbelButton, naviCharaButton, costumeButton, backgroundButton, bgmButton)
  PARTS(CountBadge, naviCharaButtonBadge, costumeButtonBadge, backgroundButtonBadge, bgmButtonBadge)
  PARTS(Text, naviCharaName, costumeName, backgroundName, bgmName)
  PARTS(Many<Image>, people, costumes, landscapes)  // the present choice stands in front
  PARTS(Image, tune, titleIcon)
  PARTS(Text, title, wearer)
  PARTS(List, list)

 public:
  Task<> Initialize() override;
  bool BackScene() override;

 protected:
  void Created() override;
  void ShowRecord() override;
  void Hidden() override { TellRead(); }  // also when the player leaves by the menu

 private:
  void ShowChoices();
  void OpenList(Type type);
  void ShowList(Reader from);
  Task<> OnSelectItem(int id);
  void TellRead();

  Type _type = Type::NaviChara;
  std::vector<int> _readNewItemIds;
};
