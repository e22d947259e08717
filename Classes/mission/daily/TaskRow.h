#pragma once

// What the rows of the player's own tasks and of couple tasks share.

class Ui;
struct DAILY_MISSION;

enum class TaskKind { Own = 0, Couple = 4 };  // as the server knows them

// The parts of a row's layout that both have.
enum TaskRowTag { kTaskIcon = 1, kTaskReward = 2, kTaskDescription = 3, kTaskButton = 6 };

// "2/3", and the bar at that part of its width. A task that needs nothing is done.
void showTaskProgress(const Ui& text, const Ui& bar, int progress, int need);
// "Go" while the task is under way, then "claim", then greyed.
void showTaskButton(const Ui& button, const DAILY_MISSION& task);

// Sends the claim, and answers true; a double tap is one.
bool claimTask(const DAILY_MISSION& task, TaskKind kind);
// To the place where the task is done, unless that is locked.
void jumpToGet(const DAILY_MISSION& task, TaskKind kind);
void onEnterRoom();  // once the partner's profile is known
