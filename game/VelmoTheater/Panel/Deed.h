// A deed is a panel in which the hero does what a sentence says. Its templates are in a folder of VelmoTheater/Deeds (docs/comics.md).
//
//   auto deed = Deed::Of("ComicPanel_Push_1+1");
//   if (deed.Exists()) panel = instantiate(loadTemplate(deed.TemplateFor(isPerson, hasSecond)));
#pragma once
#include <string>

class Deed {
public:
    explicit Deed(std::string folder) : mFolder(std::move(folder)) {}
    // Returns the deed in the folder Push for "ComicPanel_Push_1+1" (in sentences), "ComicPanel_Push" (in stories) and
    // "ComicPanel_Push_1+1~Button" (the picture on buttons), and HillHug for "Panel_HillHug". Other panels don't exist as deeds.
    static Deed Of(const std::string& panelId);

    bool Exists() const { return Has("Thing"); }
    bool Has(const std::string& part) const;
    std::string PathOf(const std::string& part) const { return "VelmoTheater/Deeds/" + mFolder + "/" + part; }
    // Returns the path of the template for a person or a thing as the target, with or without a second thing ("into the bath"). The second
    // thing can also be a person ("pour the tea onto Ada").
    std::string TemplateFor(bool isPerson, bool hasSecond, bool isSecondPerson = false) const;

private:
    std::string mFolder;
    bool mIsOnButton = false;
};
