// The fields below an object, for a record: each stands there under the name of a member. Texts, numbers and enumerations have a TextField
// or a Dropdown, truth values a Toggle.
//
//   auto villain = stored;                     // start from what there is: what the form doesn't show stays as it was
//   fillForm(form, villain);
//   ...
//   readForm(form, villain);
#pragma once
#include "engine/core/Object.h"
#include "engine/core/Type.h"

namespace engine {

void fillForm(const Object& form, const Type&, const void* record);            // notifies nobody
void readForm(const Object& form, const Type&, void* record);                  // throws when a text is no number where one is wanted
template<class T> void fillForm(const Object& form, const T& record) { fillForm(form, type_of<T>(), &record); }
template<class T> void readForm(const Object& form, T& record) { readForm(form, type_of<T>(), &record); }

}
