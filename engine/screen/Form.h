// Copies the members of a record into input fields, and back. A field belongs to the member that has the same name as the field's object,
// anywhere among the descendants of `form`. Texts, numbers and enumerations need a TextField or a Dropdown, bools a Toggle.
//
//   auto villain = stored;                     // start with the stored record: members without a field keep their values
//   fillForm(form, villain);
//   ...
//   readForm(form, villain);
#pragma once
#include "engine/core/Object.h"
#include "engine/core/Type.h"

namespace engine {

void fillForm(const Object& form, const Type&, const void* record);            // doesn't call the fields' OnChange
void readForm(const Object& form, const Type&, void* record);                  // throws if the text for a number isn't a number
template<class T> void fillForm(const Object& form, const T& record) { fillForm(form, type_of<T>(), &record); }
template<class T> void readForm(const Object& form, T& record) { readForm(form, type_of<T>(), &record); }

}
