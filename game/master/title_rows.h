#pragma once

#include "engine/base/record.h"
#include "game/master/misc_enums.h"
#include "game/master/setting_enums.h"
#include "game/master/transition_enums.h"
#include "game/master/tutorial_enums.h"

// Texts, links and constants.

// m_const
struct ConstModel {
  RECORD((std::string, Key, "key"), (int, Value, "value"))
};

// m_const_string
struct ConstStringModel {
  RECORD((std::string, Key, "key"), (std::string, Value, "value"))
};

// m_title: the title screen.
struct TitleModel {
  RECORD((int, TitleId, "title_id"), (std::string, MovieAsset, "movie_asset"), (std::string, ImageAsset, "image_asset"),
         (std::string, ReleaseAt, "release_at"), (std::string, CloseAt, "close_at"),
         (std::string, SeSoundEvent, "se_sound_event"), (std::string, BgmSoundEvent, "bgm_sound_event"),
         (std::string, VoiceSoundEventSuffixes, "voice_sound_event_suffixes"),  // of those who may call out the title
         (std::string, CopyrightText, "copyright_text"))
};

// m_url_settings: where links lead.
struct UrlSettingsModel {
  RECORD((SettingEnums::UserUrlSettingType, UrlSettingId, "url_setting_type"), (int, Version, "version"),
         (std::string, Url, "value"))
};

// m_introduction: a picture for newcomers.
struct IntroductionModel {
  RECORD((int, IntroductionId, "introduction_id"), (std::string, IllustratorAsset, "illustrator_asset"))
};

// m_tips: what is told while one waits.
struct TipsModel {
  RECORD((int, TipsId, "tips_id"), (std::string, TipsTitle, "tips_title"), (std::string, TipsDetail, "tips_detail"))
};

// m_popup_appeal: an announcement on the home screen.
struct PopupAppealModel {
  RECORD((int, Id, "id"), (std::string, Asset, "asset"), (std::string, ReleaseAt, "release_at"),
         (std::string, CloseAt, "close_at"), (TransitionEnums::TransitionTo, Transition, "transition"),
         (int, TransitionId, "transition_id"), (int, OrderNum, "order_num"))
};

// m_tutorial: what the navigator says at a step.
struct TutorialModel {
  RECORD((int, Id, "id"), (std::string, NaviText, "navi_text"), (std::string, NaviIllustrator, "navi_illustrator"),
         (std::string, NaviVoice, "navi_voice"))
};

// m_light_tutorial: a page about a function.
struct LightTutorialModel {
  RECORD((TutorialEnums::FunctionType, FunctionType, "function_type"), (std::string, ImagePath, "image_path"))
};
