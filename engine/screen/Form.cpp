#include "engine/screen/Form.h"
#include "engine/core/RecordXml.h"
#include "engine/core/Settings.h"
#include "engine/screen/Dropdown.h"
#include "engine/screen/TextField.h"
#include <algorithm>
#include <functional>
#include <sstream>

namespace engine {

static std::string textOf(const Type& type, const void* value) {
    auto toText = [&](auto number) { std::ostringstream text; text << number; return text.str(); };
    switch (type.kind) {
    case Type::String: return *static_cast<const std::string*>(value);
    case Type::Enum: return std::string(enumName(type, *static_cast<const int*>(value)));
    case Type::Int: return toText(*static_cast<const int*>(value));
    case Type::Float: return toText(*static_cast<const float*>(value));
    default: return type.text ? type.text(value) : "";
    }
}

// Writes the text of a field into a member, but only if it has changed. So an optional member without a value stays without one.
static void setTo(const Type& type, void* value, const std::string& text) {
    if (text == textOf(type, value)) return;
    if (type.makeNonNull) type.makeNonNull(value);
    readScalar(type, value, text.c_str());
}

static void eachField(const Object& form, const Type& type, void* record, const std::function<void(Control&, const Type&, void*)>& use) {
    for (auto& field : form.findAllBelow<Control>(Find::All)) {
        void* owner = record;
        if (auto* member = findMember(type, owner, field->object().name))
            use(*field, member->type(), static_cast<char*>(owner) + member->offset);
    }
}

void fillForm(const Object& form, const Type& type, const void* record) {
    eachField(form, type, const_cast<void*>(record), [](Control& field, const Type& kind, void* value) {
        if (auto* toggle = dynamic_cast<Toggle*>(&field); toggle && kind.kind == Type::Bool) toggle->setQuietly(*static_cast<bool*>(value));
        else if (auto* line = dynamic_cast<TextField*>(&field)) line->setQuietly(textOf(kind, value));
        else if (auto* list = dynamic_cast<Dropdown*>(&field)) {
            auto text = textOf(kind, value);
            auto optionIndex = [&] {
                return std::ranges::find(list->options(), text, [](auto& option) { return option->text; }) - list->options().begin();
            };
            // A value that isn't among the options is added to them. Otherwise readForm() would replace it with another option.
            if (std::size_t(optionIndex()) == list->options().size()) list->addOption(text);
            list->choose(int(optionIndex()));
        }
    });
}

void readForm(const Object& form, const Type& type, void* record) {
    eachField(form, type, record, [](Control& field, const Type& kind, void* value) {
        if (auto* toggle = dynamic_cast<Toggle*>(&field); toggle && kind.kind == Type::Bool) *static_cast<bool*>(value) = toggle->isOn();
        else if (auto* line = dynamic_cast<TextField*>(&field)) setTo(kind, value, line->text());
        else if (auto* list = dynamic_cast<Dropdown*>(&field); list && list->chosen()) setTo(kind, value, list->chosen()->text);
    });
}

}
