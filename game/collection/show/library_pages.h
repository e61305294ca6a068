// The parts of the collection. Each lists everything there is, marks what is new, and shows the chosen one beside it.
#pragma once
#include "engine/ui/gauge.h"
#include "engine/ui/list.h"
#include "game/character/show/filter_sort.h"
#include "game/icons/character_card.h"
#include "game/icons/item_icon.h"
#include "game/master/skill_rows.h"
#include "game/player/library_collection_manager.h"

// "68 / 77", and how full that is.
class LibraryProgress : public Node {
  PARTS(Text, count, total)
  PARTS(Gauge, share)

 public:
  void Fill(std::size_t have, std::size_t all);
};

template <class Table>
std::size_t CountRows(const Table& table) {
  return std::size_t(std::distance(table.begin(), table.end()));
}

class LibBaseItem : public Node {
 public:
  virtual void Initialize() = 0;  // when it is shown for the first time
};

// ---- cards

class LibraryFilterSort : public FilterSort {};

class LibCharacter : public LibBaseItem {
  PARTS(Text, comment, advice, warning)
  PARTS(LibraryProgress, progress)
  PARTS(LibraryFilterSort, filterSort)
  PARTS(List, list)
  PARTS(MaskedCharacterCard, characterDetail)

 public:
  void Initialize() override;

 private:
  void ShowCards(const FilterSortContext& context);
  void OnClickThumbnail(const CharacterCardModel* card);
  int _chosen = 0;
};

// ---- scenes out of the lives of two people

class SecretCard : public IconBase {
  PARTS(Text, title)
  PARTS(Node, newBadge, focus)
  PARTS(Image, frame)

 public:
  void SetSecretCharacter(const SecretCardModel& card, const UserLibrarySecretCard* own);  // null: not yet found
  void SetFocus(bool on) { focus.Show(on); }
};

class LibSecretCharacter : public LibBaseItem {
  PARTS(Text, warning, advice, whenValue, whereValue, passiveValue, descriptionValue)
  PARTS(LibraryProgress, progress)
  PARTS(LibraryFilterSort, filterSort)
  PARTS(List, list)
  PARTS(SecretCard, secretCharacterDetail)
  PARTS(Node, backgroundTransform)

 public:
  void Initialize() override;

 private:
  void ShowCards(const FilterSortContext& context);
  void OnClickThumbnail(const SecretCardModel* card);
  int _chosen = 0;
};

// ---- titles and tag skills

class Achievement : public OrbelButton {
  PARTS(Text, achievementName)
  PARTS(Node, newComponent, focus, selected)

 public:
  void SetAchievement(const std::string& name, bool isNew);  // without a name: not yet earned
  void SetFocus(bool on) { focus.Show(on); }
  void SetSelected(bool on) { selected.Show(on); }
};

class LibAchievement : public LibBaseItem {
  PARTS(Text, achievementBeforeDescription, achievementDescription, registerDate, maskText)
  PARTS(LibraryProgress, progress)
  PARTS(List, list)
  PARTS(Achievement, current, after)
  PARTS(OrbelButton, changeButton)

 public:
  void Initialize() override;

 private:
  void OnClickThumbnail(const AchievementModel* title);
  Task<> OnChangeAchievement();
  int _chosen = 0;
};

class LibTagSkill : public LibBaseItem {
  PARTS(Text, effect, trigger, maskText)
  PARTS(LibraryProgress, progress)
  PARTS(List, list)
  PARTS(Achievement, title)
  PARTS(OrbelButton, cardsButton)

 public:
  void Initialize() override;

 private:
  void OnClickThumbnail(const TagModel* tag);
  int _chosen = 0;
};

// ---- items, and what all of it brings

class FocusItemIcon : public ItemIcon {
  PARTS(Node, focus)

 public:
  void SetFocus(bool on) { focus.Show(on); }
};

class LibItem : public LibBaseItem {
  PARTS(Text, count, warning, title, possessionValue, untilValue, description)
  PARTS(List, list)
  PARTS(ItemIcon, itemIcon)
  PARTS(Node, detail)

 public:
  void Initialize() override;

 private:
  void OnClickThumbnail(const UserLibraryItem& item);
  int _chosen = 0;
};

class LibraryBonusRow : public Node {
  PARTS(Text, collected, part, bonusTitle, bonus, per)
  PARTS(Gauge, progress)
  PARTS(Node, isNew)

 public:
  void Fill(LibraryEnums::BonusType type, const UserLibraryModel& library);
};

class LibBonus : public LibBaseItem {
  PARTS(Many<LibraryBonusRow>, rows)

 public:
  void Initialize() override;
};
