namespace Fenwaith.Engine;

/// <summary>Each of a finger's first and last frame is told once, however short it was down.</summary>
public enum TouchPhase { Began, Moved, Resting, Ended }

/// <summary>A finger on the screen, as it is in this frame.</summary>
/// <param name="Finger">Its number, as long as it is down.</param>
/// <param name="Position">The pixel under it, from the lower left corner.</param>
/// <param name="Moved">Pixels since the last frame.</param>
/// <param name="On">What it went down on; none where nothing takes the pointer.</param>
public readonly record struct Touch(int Finger, TouchPhase Phase, Vector2 Position, Vector2 Moved, Widget? On);
