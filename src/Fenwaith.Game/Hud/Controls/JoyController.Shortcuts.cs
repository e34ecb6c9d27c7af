namespace Fenwaith.Game;

// Shortcuts for reading the input.
public sealed partial class JoyController
{
    public Vector2 GetAndNullPosition() => TakeMovement();
    public bool IsTap() => TakeTap();
    public Vector2 GetTapPosition() => TapPosition;
}
