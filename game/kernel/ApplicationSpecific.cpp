#include "game/kernel/ApplicationSpecific.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/RecordXml.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"

DESCRIBE(ApplicationSpecific, MEMBER(STORE_FRONT_URL), MEMBER(STORE_FRONT_URL_DEV),
    MEMBER(LOCALIZATION_WEB_SERVICE_URL), MEMBER(LOCALIZATION_SPREAD_SHEET_ID),
    MEMBER(PARENT_EMAIL_SERVICE_URL_DEV), MEMBER(PARENT_EMAIL_SERVICE_URL_PROD), MEMBER(PARENT_EMAIL_SERVICE_APIKEY),
    MEMBER(TWITTER_URL), MEMBER(FACEBOOK_URL), MEMBER(INSTAGRAM_URL), MEMBER(YOUTUBE_URL), MEMBER(PING_ADDRESS), MEMBER(ENCRYPTION_SALT_FOR_XML))

ApplicationSpecific::ApplicationSpecific(World&) {
    std::string text;
    if (readResource("Deployment", ".xml", text)) guarded("Deployment.xml", [&] { fromXml(type_of<ApplicationSpecific>(), this, text); });
}

const ApplicationSpecific& ApplicationSpecific::Get() { return World::current().part<ApplicationSpecific>(); }
