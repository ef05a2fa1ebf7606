#include "game/tools/mission_editor/Cast.h"
#include "engine/core/Describe.h"
#include "engine/core/TableXml.h"
#include "engine/resources/Resources.h"
#include "game/VelmoTheater/Rig.h"
#include "game/VelmoTheater/TheaterComicPanelDesignData.h"
#include "game/tools/text/XmlText.h"
#include "generators/CastTemplates.h"
#include "generators/PaperFigure.h"
#include <algorithm>
#include <stdexcept>
#include <vector>

namespace {

std::string textOf(const std::string& path) {
    std::string text;
    if (!readResource(path, ".xml", text)) throw std::runtime_error("there is no " + path + ".xml");
    return text;
}

pugi::xml_document castFile() { return readXml(textOf(Cast::File)); }
pugi::xml_node peopleIn(const pugi::xml_document& cast) { return cast.child("Cast").child("people"); }

pugi::xml_node personIn(const pugi::xml_document& cast, const std::string& id) {
    if (auto person = peopleIn(cast).find_child_by_attribute("id", id.c_str())) return person;
    throw std::runtime_error("the cast has no person with the id " + id);
}

pugi::xml_node actorIn(const pugi::xml_document& library, std::string_view id) {
    return library.select_node(("//Actor[UniqueID='" + std::string(id) + "']").c_str()).node();
}

// Returns the actor as XML, in the form that the file of the actor library has.
pugi::xml_document actorXml(QuenorWritersToolTag tag, const ActorRecord& actor) {
    Map<QuenorWritersToolTag, List<ActorRecord>> library{{tag, {actor}}};
    auto all = readXml(tableXml(type_of<decltype(library)>(), &library));
    pugi::xml_document file;
    auto element = file.append_copy(all.select_node("//Actor").node());
    element.remove_attribute("xmlns:xsi");     // the root element of the library declares it for all actors
    if (auto nobody = element.child("RelatedActors"); nobody && !nobody.first_child()) element.remove_child(nobody);
    return file;
}

QuenorWritersToolTag tagOf(std::string_view id) {
    for (auto& [tag, actors] : QuenorWritersToolActorLibrary::Actors()) for (auto& actor : actors) if (actor->UniqueID == id) return tag;
    throw std::runtime_error("the actor library has no actor with the id " + std::string(id));
}

void save(const pugi::xml_document& library) {
    writeResource(ActorLibraryFile::File, ".xml", toText(library));
    QuenorWritersToolActorLibrary::LoadLibrary();
}

}

// ---- reading and changing Figures/Cast.xml

std::vector<std::string> Cast::All(const std::string& setting) {
    std::vector<std::string> all;
    auto cast = castFile();
    for (auto person : peopleIn(cast).children("person")) all.push_back(settingIn(person, setting));
    return all;
}

Cast::Settings Cast::Look(const std::string& id) {
    Settings look;
    pugi::xml_document cast;
    cast.load_string(textOf(File).c_str());
    for (auto a : personIn(cast, id).attributes()) look.emplace_back(a.name(), a.value());
    return look;
}

// Returns the folder into which the build writes the figures and templates of the cast.
static std::filesystem::path buildFolder() {
    return std::filesystem::path(findResource("Figures/tovira", ".figure")).parent_path().parent_path();
}

// An id is taken if the cast has a person with this id, or if a template exists that the new person's templates would replace. If there is
// also a figure with this id, the templates and the figure are left over from a removed person, and the id is free again.
bool Cast::IsFree(const std::string& id) {
    pugi::xml_document nobody;
    auto person = nobody.append_child("person");
    person.append_attribute("id").set_value(id.c_str());
    return !Has(id) && (hasResource("Figures/" + id, ".figure") || std::ranges::none_of(castTemplates(person), [](auto& file) {
        return hasResource(file.first, ".xml");
    }));
}

std::string Cast::Get(const std::string& id, const std::string& setting) {
    auto cast = castFile();
    return settingIn(peopleIn(cast).find_child_by_attribute("id", id.c_str()), setting);
}

void Cast::Set(const std::string& id, const std::string& setting, const std::string& value) {
    auto cast = castFile();
    setSetting(personIn(cast, id), setting, value, setting == "about" ? "name" : "hairstyle");
    writeResource(File, ".xml", toText(cast));
}

void Cast::Add(const std::string& id, const Settings& settings, const std::string& after) {
    auto cast = castFile();
    auto person = addElement(peopleIn(cast), "person", personIn(cast, after));
    setSetting(person, "id", id);
    for (auto& [name, value] : settings) setSetting(person, name, value);
    writeResource(File, ".xml", toText(cast));
}

void Cast::Remove(const std::string& id) {
    auto cast = castFile();
    if (auto person = peopleIn(cast).find_child_by_attribute("id", id.c_str())) removeElement(person);
    writeResource(File, ".xml", toText(cast));
}

void Cast::UpdateFigures(const std::string& before) {
    // Any figure that exists in every build: new figures are written to its folder.
    constexpr auto existingFigure = "Figures/tovira";
    auto read = [](const std::string& text) {
        pugi::xml_document cast;
        if (auto result = cast.load_string(text.c_str()); !result)
            throw std::runtime_error(std::string(File) + ".xml: " + result.description());
        return cast;
    };
    auto oldCast = read(before), newCast = read(textOf(File));
    auto people = [](const pugi::xml_document& cast) { return cast.document_element().first_child().children("person"); };
    auto find = [](const pugi::xml_document& cast, const char* id) {
        return cast.document_element().first_child().find_child_by_attribute("id", id);
    };
    auto looks = [](pugi::xml_node person) {
        std::string look;
        for (auto a : person.attributes())
            if (std::string_view(a.name()) != "about" && std::string_view(a.name()) != "name")
                look += std::string(a.name()) + "=" + a.value() + "\n";
        return look;
    };
    auto assets = Theater3DAssestsDataHandler::Get3DAssests(); // the characters that the writers' tool offers
    auto& rigs = assets.AvailableCharacters;
    auto rig = [](pugi::xml_node person) { return engine::Text(rigOf(person.attribute("id").value())); };
    for (auto person : people(newCast)) {
        std::string id = person.attribute("id").value();
        if (!std::ranges::count(rigs, rig(person))) rigs.push_back(rig(person));
        if (looks(person) == looks(find(oldCast, id.c_str())) && hasResource("Figures/" + id, ".figure")) continue;
        auto parts = std::filesystem::path(findResource("Figures/parts/head", ".svg")).parent_path();
        writeResource("Figures/" + id, ".figure", paperFigure(person, parts), existingFigure);
        for (auto& [path, text] : castTemplates(person)) writeResource(path, ".xml", text, rigPath("tovira"));
    }
    for (auto person : people(oldCast)) {
        if (find(newCast, person.attribute("id").value())) continue;
        auto built = buildFolder();
        auto remove = [&](const std::string& path, const char* kind) { std::filesystem::remove(built / (path + kind)); };
        remove(std::string("Figures/") + person.attribute("id").value(), ".figure");
        for (auto& [path, text] : castTemplates(person)) remove(path, ".xml");
        std::erase(rigs, rig(person));
    }
    if (rigs != Theater3DAssestsDataHandler::Get3DAssests().AvailableCharacters) Theater3DAssestsDataHandler::Set3DAssests(assets);
}

// ---- changing WritersTool/ActorLibrary.xml

static std::shared_ptr<Actor> copyOf(const Actor& actor) {
    auto* kind = actualType(type_of<Actor>(), &actor);
    std::shared_ptr<Actor> copy(static_cast<Actor*>(kind->make()));
    kind->assign(copy.get(), &actor);
    return copy;
}

void ActorLibraryFile::AddActorToLibrary(QuenorWritersToolTag tag, const Actor& actor) {
    bool isStored = tag != QuenorWritersToolTag::AltHeroes && tag != QuenorWritersToolTag::NPC;
    if (!isStored || !IsNewActor(actor.UniqueID)) return;
    auto library = readXml(textOf(File));
    auto newActor = actorXml(tag, copyOf(actor));
    auto path = "//item[key/QuenorWritersToolTag='" + std::string(nameOf(tag)) + "']/value/ArrayOfActor";
    auto all = library.select_node(path.c_str()).node();
    if (!all) {
        auto actors = library.child("ActorLibrary").child("Actors");
        auto item = addElement(actors, "item", lastElement(actors));
        item.append_child("key").append_child("QuenorWritersToolTag").text().set(std::string(nameOf(tag)).c_str());
        all = item.append_child("value").append_child("ArrayOfActor");
    }
    addElement(all, newActor.first_child(), lastElement(all));
    save(library);
}

void ActorLibraryFile::RemoveActorFromLibrary(std::string_view id) {
    auto library = readXml(textOf(File));
    auto actor = actorIn(library, id);
    if (!actor) return;
    auto all = actor.parent();
    removeElement(actor);
    if (!all.first_child()) removeElement(all.parent().parent());      // the <item> of a role that nobody has any more
    save(library);
}

// Rewrites only those members of the actor that `how` has changed.
void ActorLibraryFile::ChangeActor(std::string_view id, const std::function<void(Actor&)>& how) {
    auto tag = tagOf(id);
    auto old = GetActor(tag, id);
    auto changed = copyOf(*old);
    how(*changed);
    // The related actors by their tags, without tags that have no actors any more.
    Map<QuenorWritersToolTag, List<Text>> related;
    for (auto kind : valuesOf<QuenorWritersToolTag>())
        if (auto* list = changed->RelatedActors.find(kind); list && !(list->empty() && !old->GetRelatedActors(kind).empty()))
            related[kind] = *list;
    if (related.size() != old->RelatedActors.size()) changed->RelatedActors = related;
    auto library = readXml(textOf(File));
    auto actor = actorIn(library, id);
    auto before = actorXml(tag, old), after = actorXml(tag, changed);
    pugi::xml_node last;
    for (auto member : after.first_child().children()) {
        auto now = actor.child(member.name());
        if (toText(member) != toText(before.first_child().child(member.name()))) {
            auto added = last ? actor.insert_copy_after(member, last) : actor.prepend_copy(member);
            if (now) actor.remove_child(now);
            now = added;
        }
        if (now) last = now;
    }
    for (auto member : before.first_child().children())
        if (!after.first_child().child(member.name())) actor.remove_child(member.name());
    save(library);
}
