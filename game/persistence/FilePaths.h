// Folders and file names that several parts of the game share.
#pragma once
#include <string>

struct FilePaths {
    static std::string GetVersionFolder();               // name of the save folder; contains the version number of its layout
    // USER_DATA_VERSION returns the first part of the save folder's name. PERSISTENT returns the name of the folder for save files that new
    // versions keep. In release builds, both are hashes.
    static std::string USER_DATA_VERSION();
    static std::string PERSISTENT();

    static constexpr const char* VELMO_NEWS_IMAGE_SAVE_FOLDER = "VelmoNewsImages";
    static constexpr const char* NEWS_UI_BLOCKLAYOUT_PREFAB_PATH = "VelmoNewsAndPollSystem/Prefabs";
    static constexpr const char* THEATER_DESIGNER_DATA_ROOT = "VelmoTheater/";
    static constexpr const char* THEATER_DESIGNER_XML_ROOT = "VelmoTheater/XML/";
    static constexpr const char* THEATER_DESIGNER_STAGING_DATA_ROOT = "VelmoTheater/XML/Staging/";
    static constexpr const char* THEATER_DESIGNER_DATA_PANEL_ROOT = "PanelXML/";
    static constexpr const char* CHARACTER_PREFAB_PATH = "VelmoTheater/Characters/";
    static constexpr const char* PROPS_PREFAB_PATH = "VelmoTheater/Props/";
    static constexpr const char* PROPS_FULL_PREFAB_PATH = "Assets/TarnwickModules/VelmoTheater/Resources/VelmoTheater/Props/";
    static constexpr const char* THEATER_BG_3D_PREFAB_PATH = "VelmoTheater/Backgrounds/3D/";
    static constexpr const char* LOCALIZATION_READ_DIRECTORY = "XML/Localization/";
    static constexpr const char* DIALOGUE_READ_DIRECTORY = "XML/Dialogue/";
    static constexpr const char* XML_ROOT = "XML/";
    static constexpr const char* LOCALIZATION_WRITE_DIRECTORY = "TarnwickModules/Localisation/Resources/XML/Localization/";
    static constexpr const char* DIALOGUE_WRITE_DIRECTORY = "/Resources/XML/";
    static constexpr const char* MODULES = "_Modules/";
    static constexpr const char* LOCALIZATION_PROFANITY_DIRECTORY = "XML/Localization/Profanity/";
    static constexpr const char* ENGINE_DATA_ROOT = "MissionsEngine/";
    static constexpr const char* UserSaveDataFolder = "UserSaveData/";
    static constexpr const char* SerisImagesPath = "";
    static constexpr const char* HerosImagesPath = "Heroes/";
    static constexpr const char* IssueScreenLayoutConfigPath = "XML/UI/";
    static constexpr const char* CATEGORY_ICON_PATH = "UI/WordGame";
};

struct FileNames {
    static constexpr const char* VELMO_NEWS_XML_FILE = "VelmoNews";
    static constexpr const char* VelmoNewsUserSaveData = "VelmoNewsUserSaveData";
    static constexpr const char* PANELS_DATA = "CommicPanelDesignerData";
    static constexpr const char* PANELS_ASSESTS_DATA = "CommicPanel3DAssests";
    static constexpr const char* PANELS_DATA_STAGING_PRETEXT = "STAGING_PANEL_DATA_";
    static constexpr const char* PANEL_SUFFIX = "_DesignerData";
    static constexpr const char* ISSUE_SUFFIX = "_IssueData";
    static constexpr const char* SERIES_SUFFIX = "_SERIESData";
    static constexpr const char* LOCALIZED_LANGUAGE_FILE_NAME_PREFIX = "LocalizedText_";
    static constexpr const char* LOCALIZED_PROFINITY_FILE_NAME_PREFIX = "LocalizedProfanityText_";
    static constexpr const char* LOCALIZED_TEXT_MAPPING = "LocalizedFileMapping";
    static constexpr const char* DIALOGUE_TEXT_MAPPING = "DialogueFileMapping";
    static constexpr const char* ENGINE_MASTER_MIND_DATA = "MasterMindsDb";
    static constexpr const char* ENGINE_VILLAIN_DATA = "VillainDb";
    static constexpr const char* ENGINE_HENCHMEN_DATA = "HenchmenDb";
    static constexpr const char* ENGINE_HERO_DATA = "HeroDb";
    static constexpr const char* ENGINE_MISSION_LOCATION_DATA = "MissionLocationHandlerDb";
    static constexpr const char* ENGINE_BYSTANDER_DATA = "BystandersDb";
    static constexpr const char* BADDIE_TAGS_POOL_DATA = "BaddieTagsDb";
    static constexpr const char* ENGINE_COMIC_ISSUE_DATA = "ComicBookIssuesDb";
    static constexpr const char* BYSTANDER_TAGS_POOL_DATA = "BystanderTagsDb";
    static constexpr const char* ENGINE_EVIL_SCHEMES_DATA = "StorySchemesDb";
    static constexpr const char* ENGINE_ACT_QUESTS_DATA = "QuestDb";
    static constexpr const char* ENGINE_PLOT_EVENT_GENERIC_DATA = "PlotEventGenericDb";
    static constexpr const char* ENGINE_PLOT_EVENT_THEMED_DATA = "PlotEventThemedDb";
    static constexpr const char* FrontEndIssueScreenLayoutConfigFileName = "IssueScreenLayout";
    static constexpr const char* UserSaveDataManager = "UserSaveData.xml";
    static constexpr const char* CollectionSaveData = "CollectionSaveData.xml";
    static constexpr const char* OnboardingSaveDataPath = "OnboardingSaveData.xml";
    static constexpr const char* UserSaveDataPath = "GeneralSaveData.xml";
    static constexpr const char* UserComicSaveDataPath = "IssueSaveData.xml";
    static constexpr const char* BUILD_NUMBER = "BuildNumber";
    static constexpr const char* ActBackgroundFileNamePrefix = "Background";
    static constexpr const char* ActTitleFileNamePrefix = "Title";
    static constexpr const char* ActBadgeFileNamePrefix = "Badge";
    static constexpr const char* ActFeaturing0FileNamePrefix = "Featuring";
    static constexpr const char* XML_EXTENSION = ".xml";
    static constexpr const char* CSV_EXTENSION = ".csv";
    static constexpr const char* PNG_EXTENSION = ".png";
    static constexpr const char* JPG_EXTENSION = ".jpg";
    static constexpr const char* TGA_EXTENTSION = ".tga";
    static constexpr const char* MOV_EXTENSION = ".mov";
    static constexpr const char* MP4_EXTENSION = ".mp4";
    static constexpr const char* META_EXTENSION = ".meta";
    static constexpr const char* SERVER_HOSTED_STORE_FRONT_EN = "store_front_en.xml";
    static constexpr const char* SERVER_HOSTED_STORE_FRONT_FR = "store_front_fr.xml";
    static constexpr const char* SERVER_HOSTED_STORE_FRONT_IT = "store_front_it.xml";
    static constexpr const char* SERVER_HOSTED_STORE_FRONT_DE = "store_front_de.xml";
    static constexpr const char* SERVER_HOSTED_STORE_FRONT_ES = "store_front_es.xml";
    static constexpr const char* SERVER_HOSTED_STORE_FRONT_RU = "store_front_ru.xml";
    static constexpr const char* SERVER_HOSTED_STORE_FRONT_CN = "store_front_cn.xml";
    static constexpr const char* SERVER_HOSTED_STORE_FRONT_PT = "store_front_pt.xml";
};
