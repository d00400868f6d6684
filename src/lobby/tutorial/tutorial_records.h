#pragma once

// A step of a tutorial lesson. An empty sprite keeps the picture, "null" hides it.
struct TutorialCommmentInfo {
    std::string RuzizozSprite;
    std::string CaptionSprite;
    std::string Comment;
    std::string FunctionName;  // the lesson routine to run after the step, or at once
    bool IsCommentWithFunction = false;
};
