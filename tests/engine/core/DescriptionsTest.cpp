#include "engine/core/Describe.h"
#include <cstring>
#include <gmock/gmock.h>
#include <memory>
#include <set>

namespace engine {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

using Bytes = std::vector<char>;

// Marks the bytes of all members that a DESCRIBE lists, and of the pointers that the compiler adds to classes with virtual functions.
void cover(const Type& t, char* part, char* object, Bytes& isKnown) {
    if (t.dynamicType) std::memset(&isKnown[std::size_t(part - object)], 1, sizeof(void*));
    for (auto& r : t.rows) {
        if (r.role == Row::Base) cover(r.type(), static_cast<char*>(r.function(part, nullptr)), object, isKnown);
        if (r.role == Row::Member) std::memset(&isKnown[std::size_t(part - object) + r.offset], 1, r.type().size);
    }
}

// Constructs the record twice, in memory with different contents. Bytes that are equal afterwards were written by the constructor, so they
// belong to a member, which needs a row in its DESCRIBE. If a member with a row differs, it has no initial value.
std::vector<std::string> mistakes(const Type& t) {
    std::vector<std::string> found;
    auto make = [&](int garbage) {
        auto* object = static_cast<char*>(::operator new(t.size));
        std::memset(object, garbage, t.size);
        t.construct(object);
        return std::unique_ptr<char, void (*)(void*)>(object, t.destroy);
    };
    auto a = make(0x55), b = make(0xAA);
    Bytes isKnown(t.size);
    cover(t, a.get(), a.get(), isKnown);
    for (std::size_t i = 0; i < t.size; ++i)
        if (!isKnown[i] && a.get()[i] == b.get()[i]) {
            found.push_back(t.name + ": the member at byte " + std::to_string(i) + " has no row in its DESCRIBE");
            break;
        }
    for (auto& r : t.rows)
        if (r.role == Row::Member && r.type().kind <= Type::Enum && r.type().kind != Type::String
            && std::memcmp(a.get() + r.offset, b.get() + r.offset, r.type().size))
            found.push_back(t.name + "." + r.name + " has no initial value");
    return found;
}

struct WithoutRow { bool a = false, b = false; int c = 0; DESCRIBED(WithoutRow); };
DESCRIBE(WithoutRow, MEMBER(a), MEMBER(c))
struct WithoutValue { int a; bool b = true; DESCRIBED(WithoutValue); };
DESCRIBE(WithoutValue, MEMBER(a), MEMBER(b))

TEST(Descriptions, DescribeListsAllMembersOfRecordsAndTheyHaveInitialValues) {
    EXPECT_THAT(mistakes(type_of<WithoutRow>()), ElementsAre("WithoutRow: the member at byte 1 has no row in its DESCRIBE"));
    EXPECT_THAT(mistakes(type_of<WithoutValue>()), ElementsAre("WithoutValue.a has no initial value"));
    const std::set<std::string> withUnsavedMembers = {"PACCollectable", "Comic", "GenericObject"};
    for (auto* t : allTypes()) {
        bool isRecord = t->kind == Type::Record && !t->component && t->construct;
        if (!isRecord || t == &type_of<WithoutRow>() || t == &type_of<WithoutValue>() || withUnsavedMembers.contains(t->name)) continue;
        EXPECT_THAT(mistakes(*t), IsEmpty());
    }
}

}
}
