// Names and faces for the special events of a story: the event for the hero's alter ego, and the last event, with the story's villain. The
// radar shows these faces, and the progress bar shows the alter ego's.
#pragma once
#include "game/Game.h"
#include "game/MissionsEngine/MissionEvents.h"
#include "game/nas/EventClass.h"

// Returns the name that the drawings for this kind of event have, such as "Rescue", "AlterEgo" or "Story".
std::string SignName(EventClass, MissionEventType);
// Returns the template of the face. Null for other events, or if there is no face.
Ref<Object> SpecialEventFace(MissionEventType);
void ShowFace(Ref<Object> face, Ref<Object> frame, float size);                // shows the face in the centre of the frame
