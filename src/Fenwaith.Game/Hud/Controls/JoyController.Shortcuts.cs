namespace Fenwaith.Game;

// Shortcuts for reading the input.
public sealed partial class JoyController
{
    // Corners of the area in which taps are ignored, in pixels. Nothing sets it, because IgnoresTapAt does the same.
    public Vector2 notTapLeftTopConer { get; set; }
    public Vector2 notTapRightBottomConer { get; set; }

    public Vector2 GetAndNullPosition() => TakeMovement();
    public bool IsTap() => TakeTap();
    public Vector2 GetTapPosition() => TapPosition;
}
