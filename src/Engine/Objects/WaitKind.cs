/*
 * Tells apart what can be waited for; Frame is the default.
 */
namespace Engine.Objects;

internal enum WaitKind { Frame, Step, EndOfFrame, Seconds, RealSeconds, Condition, Routine, Load }
