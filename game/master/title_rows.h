#pragma once

#include "game/enums/misc_enums.h"
#include "game/enums/setting_enums.h"
#include "game/enums/transition_enums.h"
#include "game/enums/tutorial_enums.h"
#include "game/master/table.h"

// Texts, links and constants.

struct ConstModel {
  RECORD((std::string, Key, "key"), (int, Value, "value"))
};
inline constexpr Table<ConstModel, &ConstModel::Key> ConstMap{"m_const"};

struct ConstStringModel {
  RECORD((std::string, Key, "key"), (std::string, Value, "value"))
};
inline constexpr Table<ConstStringModel, &ConstStringModel::Key> ConstStringMap{"m_const_string"};

// The title screen. Not used: MovieAsset, ImageAsset, SeSoundEvent, BgmSoundEvent.
struct TitleModel {
  RECORD((int, TitleId, "title_id"), (std::string, MovieAsset, "movie_asset"), (std::string, ImageAsset, "image_asset"),
         (std::string, ReleaseAt, "release_at"), (std::string, CloseAt, "close_at"),
         (std::string, SeSoundEvent, "se_sound_event"), (std::string, BgmSoundEvent, "bgm_sound_event"),
         (std::string, VoiceSoundEventSuffixes, "voice_sound_event_suffixes"),  // who may say the title
         (std::string, CopyrightText, "copyright_text"))
};
inline constexpr Table<TitleModel, &TitleModel::TitleId> TitleMap{"m_title"};

// The addresses of links.
struct UrlSettingsModel {
  RECORD((SettingEnums::UserUrlSettingType, UrlSettingId, "url_setting_type"), (int, Version, "version"),
         (std::string, Url, "value"))
};
inline constexpr Table<UrlSettingsModel, &UrlSettingsModel::UrlSettingId> UrlSettingsMap{"m_url_settings"};

// A picture of the introduction for new players. Not used: IntroductionId.
struct IntroductionModel {
  RECORD((int, IntroductionId, "introduction_id"), (std::string, IllustratorAsset, "illustrator_asset"))
};
inline constexpr PlainTable<IntroductionModel> IntroductionMasters{"m_introduction"};

// A hint on the loading screen.
struct TipsModel {
  RECORD((int, TipsId, "tips_id"), (std::string, TipsTitle, "tips_title"), (std::string, TipsDetail, "tips_detail"))
};
inline constexpr PlainTable<TipsModel> TipsMasters{"m_tips"};

// An announcement on the home screen.
struct PopupAppealModel {
  RECORD((int, Id, "id"), (std::string, Asset, "asset"), (std::string, ReleaseAt, "release_at"),
         (std::string, CloseAt, "close_at"), (TransitionEnums::TransitionTo, Transition, "transition"),
         (int, TransitionId, "transition_id"), (int, OrderNum, "order_num"))
};
inline constexpr PlainTable<PopupAppealModel> PopupAppealMasters{"m_popup_appeal"};

// The navigator's words at a step of the tutorial. Not used: NaviVoice.
struct TutorialModel {
  RECORD((int, Id, "id"), (std::string, NaviText, "navi_text"), (std::string, NaviIllustrator, "navi_illustrator"),
         (std::string, NaviVoice, "navi_voice"))
};
inline constexpr Table<TutorialModel, &TutorialModel::Id> TutorialMap{"m_tutorial"};

// A page that explains a function.
struct LightTutorialModel {
  RECORD((TutorialEnums::FunctionType, FunctionType, "function_type"), (std::string, ImagePath, "image_path"))
};
inline constexpr PlainTable<LightTutorialModel> LightTutorialMasters{"m_light_tutorial"};
