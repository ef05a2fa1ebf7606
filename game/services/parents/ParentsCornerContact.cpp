// In the parents' corner: ways to contact the game's developers. A button is visible only if Deployment.xml has an address for it, and the
// card only if it has a button. The addresses open outside of the game. Nothing about the player is sent.
#include "engine/core/Describe.h"
#include "engine/screen/Label.h"
#include "engine/system/Network.h"
#include "game/kernel/ApplicationSpecific.h"
#include "game/kernel/IAnalytics.h"
#include "game/services/parents/ParentsCornerInfo.h"
#include "game/ui/UIPopupCollection.h"
#include <array>

static void Open(const char* event, const std::string& address) {
    ReportEvent(event);
    if (!openAddress(address)) logWarning("This device can't open " + address);
}

static auto SocialNetworks() {
    auto& at = ApplicationSpecific::Get();
    return std::array{at.TWITTER_URL, at.FACEBOOK_URL, at.YOUTUBE_URL, at.INSTAGRAM_URL};
}

// Returns the name of the website, such as "example.org" for "https://www.example.org/tarnwick".
static std::string ServerOf(std::string address) {
    for (auto* start : {"https://", "http://", "www."}) if (address.starts_with(start)) address.erase(0, std::string_view(start).size());
    return address.substr(0, address.find('/'));
}

class EmailPopup : public UIPopupBase, public IPopupWithTwoOptions {           // "PopUpEmail": asks whether to write an e-mail now or later
public:
    void OnPressEmail() {
        Answer(OnPressOption01);
        ReportEvent("GUC_Email_Us");
    }
    void OnPressLater() { Answer(OnPressOption02); }
    DESCRIBED(EmailPopup);
};

// "PopUpRateGame": asks whether to rate the game now, never or later.
class RateGamePopup : public UIPopupBase, public IPopupWithThreeOptions {
public:
    void OnPressRate() { Answer(OnPressOption01); }
    void OnPressNever() { Answer(OnPressOption02); }
    void OnPressLater() { Answer(OnPressOption03); }
    DESCRIBED(RateGamePopup);
};

class ParentsCornerRatetheGame : public ParentsCornerSectionBase {
public:
    void OnClickRateUs() { Open("GUC_Rate_Yes", ApplicationSpecific::Get().STORE_PAGE_URL); }
    void OnClickDontLikeButton() {
        ReportEvent("GUC_Rate_No");
        auto popup = FindPopup<EmailPopup>(ParentsCornerPopupIds::PopUpEmail);
        if (!popup) return;
        popup->ResetSubscriptions();
        popup->OnPressOption01.add(this, [this](Ref<UIPopupBase>) { OnClickEmailUs(); });
        // The text contains the address, because the device may have no e-mail program.
        popup->object().find("Root/Sheet/Body")->get<Label>()->text =
            "We read every letter. Your email program opens, and you see what is sent. Or write from elsewhere, to "
            + ApplicationSpecific::Get().SUPPORT_EMAIL + ".";
        popup->Show();
    }

    void OnClickEmailUs() {
        auto address = "mailto:" + ApplicationSpecific::Get().SUPPORT_EMAIL + "?subject=" + ApplicationSpecific::NAME + "%20Feedback";
        if (!openAddress(address)) logWarning("This device can't open " + address);
    }

private:
    void Created() override {
        auto& at = ApplicationSpecific::Get();
        RateButton->setActive(!at.STORE_PAGE_URL.empty());
        DontLikeButton->setActive(!at.SUPPORT_EMAIL.empty());
        bool hasButton = !at.STORE_PAGE_URL.empty() || !at.SUPPORT_EMAIL.empty();
        for (auto& network : SocialNetworks()) hasButton |= !network.empty();
        object().setActive(hasButton);
    }
    Ref<Object> RateButton, DontLikeButton;
    DESCRIBED(ParentsCornerRatetheGame);
};

class ParentsCornerSocial : public ParentsCornerSectionBase {
public:
    void OnPressTwitter() { Open("GUC_Social_Twitter", ApplicationSpecific::Get().TWITTER_URL); }
    void OnPressFacebook() { Open("GUC_Social_Facebook", ApplicationSpecific::Get().FACEBOOK_URL); }
    void OnPressYoutube() { Open("GUC_Social_Youtube", ApplicationSpecific::Get().YOUTUBE_URL); }
    void OnPressInstagram() { Open("GUC_Social_Instagram", ApplicationSpecific::Get().INSTAGRAM_URL); }

private:
    void Created() override {
        auto networks = SocialNetworks();
        for (std::size_t i = 0; i < networks.size(); ++i) {
            auto& button = Buttons.at(i);
            button->setActive(!networks[i].empty());
            if (auto name = button->findBelow<Label>()) name->text = ServerOf(networks[i]);
        }
    }
    List<Ref<Object>> Buttons;                 // in the order of the functions above; each shows the name of its website
    DESCRIBED(ParentsCornerSocial);
};

DESCRIBE(EmailPopup, BASE(UIPopupBase), OPERATION(OnPressEmail), OPERATION(OnPressLater))
DESCRIBE(RateGamePopup, BASE(UIPopupBase), OPERATION(OnPressRate), OPERATION(OnPressNever), OPERATION(OnPressLater))
DESCRIBE(ParentsCornerRatetheGame, BASE(ParentsCornerSectionBase), REQUIRED(RateButton), REQUIRED(DontLikeButton), OPERATION(OnClickRateUs),
    OPERATION(OnClickDontLikeButton))
DESCRIBE(ParentsCornerSocial, BASE(ParentsCornerSectionBase), REQUIRED(Buttons), OPERATION(OnPressTwitter), OPERATION(OnPressFacebook),
    OPERATION(OnPressYoutube), OPERATION(OnPressInstagram))
