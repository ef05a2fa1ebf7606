// The names of the game's sounds, and the function that plays them: PlayFX(GameSFX::SFX::BUTTON_CLICK). Other sounds have their own
// enumerations, in the headers of the classes that play them. QuenorSpecificAudio.h can do more, such as play music.
#pragma once
#include "game/kernel/EnumName.h"

namespace GameSFX {

ENUM(SFX, BUTTON_CLICK, MENU_SELECT, BUTTON_APPEAR, HOVER_OVER_HERO, PANEL_SERIOUS, PANEL_SILLY, BACK_BUTTON, CONFIRM_BUTTON,
    LETS_GO_BUTTON, UI_X, SELECT_OBJECT_BUTTON, SELECT_WORD_BUTTON, START_BUTTON, SWITCH_CHARACTER_BUTTON, EVENT_COMPLETE, UI_WORD_CLICK,
    UI_WORD_RELEASE, TAP_MISTAKE, SWITCH, TOKEN, UI_START, UI_POPUP, LETS_GO, COLLECTABLE_COMPLETE_RARE, COLLECTABLE_COMPLETE,
    COLLECTABLE_COLLECTED, ACHIEVEMENT_UNLOCK, COLLECTION_CARD_REVEAL, UI_BUTTON_SMALL, CityAmbience, CiryRoofAmbience,
    SFX_UI_Threshold_Bar_Fly_In, SFX_UI_Threshold_Bar_Expand, SFX_UI_Threshold_Bar_Collapse, SFX_UI_Cards_Turn, SFX_UI_WordCardSelect,
    SFX_UI_WordChange, SFX_UI_WordCardDeselect, SFX_UI_Power_Scale_Tone, SFX_UI_Strengthen_Action, SFX_UI_Card_Unlock, SFX_UI_Card_Upgrade,
    SFX_UI_Event_Success, SFX_UI_Event_Fail, SFX_UI_Card_Weakened, SFX_UI_ButtonSmall, SFX_UI_Play_Cards, SFX_UI_Card_Boosted_Loop,
    SFX_UI_Card_Weakened_Loop, SFX_UI_Left_Right_Arrows, SFX_UI_X, SFX_UI_Hero_Unlocked, SFX_UI_CollectablePiece, SFX_UI_Chain_Bonus,
    SFX_UI_Event_Spin_In, SFX_UI_Event_Select, SFX_UI_Rip, SFX_UI_Depower, SFX_UI_Event_Despawn, SFX_UI_Damage, SFX_UI_HF_Jorrun,
    SFX_UI_HF_Dorrant, SFX_UI_HFKestro, SFX_UI_HF_Tovira, SFX_UI_HF_Quarrix, SFX_UI_HF_Ombrak, SFX_UI_HF_Ilvena, SFX_UI_HF_Pellucis,
    SFX_UI_HF_Lumira, SFX_UI_HF_Raskel, SFX_UI_HF_Belvane, SFX_UI_HF_Fennix, NAS150_SFX_Scribble, NAS150_SFX_Button_Small,
    NAS150_SFX_WordCardSelect, NAS150_SFX_WordCardDeselect, NAS150_SFX_Card_Into_Track, NAS150_SFX_Target_Appear, NAS150_SFX_Pick_Up,
    NAS150_SFX_UI_Backbutton, NAS150_SFX_Deck_Appear, NAS150_SFX_Deal1, NAS150_SFX_Deal2, NAS150_SFX_Deal3, NAS150_SFX_Card_Slide,
    NAS150_SFX_Shuffle_Sentence, NAS150_SFX_Failed_Action, NAS150_SFX_NASActionSuccess, NAS150_SFX_NASEventFailPopup,
    NAS150_SFX_NASEventSuccessPopup, NAS150_SFX_NAS_Adjective_Light, NAS150_SFX_NAS_Adjective_Medium, NAS150_SFX_NAS_Adjective_Strong,
    NAS150_SFX_Greyed_Out_Card)

ENUM(OnBoarding, START)

}

void PlayFX(const EnumName& key);              // plays the sound with this name; does nothing if GameAudio() is null
