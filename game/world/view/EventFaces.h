// Names and faces for the special events of an act: the event for the hero's alter ego, and the last event, with the story's villain. The
// progress bar shows the alter ego's face. The radar shows a face only if the event has no icon of its own; most last events have one.
#pragma once
#include "game/Game.h"
#include "game/MissionsEngine/MissionEvents.h"
#include "game/nas/EventClass.h"

// Returns the name that the drawings for this kind of event have, such as "Rescue", "AlterEgo" or "Story".
std::string SignName(EventClass, MissionEventType);
// Returns the template of the face for a special event. Null if the event isn't special, or if there is no face for it.
Ref<Object> SpecialEventFace(MissionEventType);
void ShowFace(Ref<Object> face, Ref<Object> frame, float size);                // shows the face in the centre of the frame
