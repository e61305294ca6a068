// Asks the player for a text of a certain length.
#pragma once
#include "engine/ui/input_field.h"
#include "game/gui/popup_manager.h"

struct TextQuestion {
  std::string Title, Detail;
  std::string Refusal = {};  // shown when the length is wrong; empty: a text with the limits
  std::string Initial = {}, Placeholder = {};
  int Min = 0, Max = 0;  // characters; 0: no limit
  bool Lines = false;    // several lines
  bool MustAnswer = false;
  bool MayBeEmpty = false;
  bool IsId = false;
};

class TextInputPopup : public PopupWindowBase {
  PARTS(Text, title, detail, textLength)
  PARTS(InputField, field)
  PARTS(OrbelButton, okButton)

 public:
  using Answer = std::string;
  void Fill(TextQuestion question);

 private:
  void Created() override;
  void OnOpen() override { field.Focus(); }
  void Count();
  void Accept();
  std::string Fault() const;  // what is wrong with the text; empty: nothing
  TextQuestion _question;
};
