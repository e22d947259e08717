#pragma once

#include <string>
#include <vector>

class Playtester;

// A feature's tour, demo/features/NAME/tour.txt or tour-MORE.txt: what a player does and sees, one step a line. It
// begins on a new device, at the logo. WHAT is a text, a picture, a name or a class (Sight.h); "row N" is a row of the
// list on top, counted from 0, "row N WHAT" something in it, and X,Y a place where nothing has a name, as on a floor.
//
//   open SCREEN        a screen of the list, from the hub
//   enter PLAYER       as a named player, as far as the hub
//   tap WHAT           waits for it, taps it, and lets the game settle; "tap outside" is beside a popup
//   try WHAT for GOAL  taps one after the other of all that are so named, until GOAL is there
//   hold WHAT          for a second
//   drag WHAT DX,DY
//   walk X,Y           in a room or on a map: drags the floor until this tile is in view, and taps it
//   type TEXT          into the box that was tapped, and the return key
//   see WHAT           waits until it is there …
//   gone WHAT          … or no longer
//   until WHAT         taps outside, through a talk or a show, until it is there …
//   dismiss WHAT       … or, once it has come, until it is gone
//   toast TEXT         waits for a toast with this in it, since the last touch
//   picture NAME
//   wait SECONDS       only where time itself is the point, as for a picture in the middle of an effect
//   size WIDTHxHEIGHT
//   refuse COMMAND CODE    from now on the server answers so
//   push COMMAND       the server sends its sample of it (demo/server/Samples.h)
//   script STATEMENTS
//   # a remark
struct Tour {
    std::string name;  // "shop", "shop-draws"
    std::string file;

    static std::vector<Tour> all();
    bool play(Playtester& tester) const;
};

// Ends at the first step that fails, and answers false.
bool playSteps(Playtester& tester, const std::string& lines, const std::string& source);
