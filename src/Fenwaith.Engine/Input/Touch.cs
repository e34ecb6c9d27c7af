namespace Fenwaith.Engine;

/// <summary>What a finger does in this frame. Began and Ended are reported for one frame each, however short the touch was.</summary>
public enum TouchPhase { Began, Moved, Resting, Ended }

/// <summary>A finger on the screen in this frame.</summary>
/// <param name="Finger">Number of the finger, which stays the same while it is down.</param>
/// <param name="Position">Logical pixels from the lower left corner.</param>
/// <param name="Delta">Movement in pixels since the last frame.</param>
/// <param name="StartWidget">The widget on which the touch began, or null.</param>
public readonly record struct Touch(int Finger, TouchPhase Phase, Vector2 Position, Vector2 Delta, Widget? StartWidget);
