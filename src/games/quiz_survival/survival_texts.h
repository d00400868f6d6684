/*
 * Defines the text numbers 21301 to 21314 as TextEnum constants; the declaration below suffices
 * because it fixes the enum's underlying type.
 */
#pragma once

enum class TextEnum : int;

// What only the survival quiz says.
constexpr TextEnum QuizEvent_Panel1{21301}, QuizEvent_Panel2{21302}, QuizEvent_Panel3{21303}, QuizEvent_Panel4{21304},
    QuizEvent_Panel5{21305}, QuizEvent_Panel6{21306}, QuizEvent_Panel7{21307}, QuizEvent_Progress1{21308},
    QuizEvent_Progress2{21309}, QuizEvent_SurviveWait{21310}, QuizEvent_LuckyNumber{21311}, QuizEvent_Fail{21312},
    CouponGauge1{21313}, QuizEvent_Silence{21314};
