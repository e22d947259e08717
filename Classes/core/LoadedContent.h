#pragma once

// Layouts, armatures and pictures are read anew at their next use: other files have taken their places. What is shown
// stays as it is. Tables and texts go with their singletons.
void forgetContent();
