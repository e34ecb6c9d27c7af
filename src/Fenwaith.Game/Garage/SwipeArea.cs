namespace Fenwaith.Game;

/// <summary>Lets the player tap the vehicle or part shown in the hangar, or swipe sideways to the next one.</summary>
public sealed class SwipeArea : Component
{
    private const float MinSwipeLength = 0.04f;

    /// <summary>Maximum distance, in screen units, that the pointer may move during a tap, even if it returns.</summary>
    private const float MaxTapMovement = 16;

    public required Button Area { get; init; }

    /// <summary>Called with 1 for the next item, and with -1 for the previous one.</summary>
    public required Action<int> Swipe { get; init; }
    public Action? Tap { get; init; }

    private Vector2 _pressPosition;
    private bool _isTap;

    public override void OnCreated()
    {
        Area.Pressed = Press;
        Area.Released = Release;
        if (Tap is { } tap) Area.Clicked = () =>
        {
            if (_isTap) tap();
        };
    }

    private void Press()
    {
        _pressPosition = Controls.Pointer;
        _isTap = !Area.IsPressed || HangarExhibit.IsUnderPointer; // a click with the keyboard doesn't press the area
    }

    private void Release()
    {
        TrackPointer();
        var movement = Controls.Pointer - _pressPosition;
        var isHorizontal = MathF.Abs(movement.X) > MathF.Abs(movement.Y);
        if (isHorizontal && MathF.Abs(movement.X) >= MinSwipeLength * Screen.Width) Swipe(movement.X < 0 ? 1 : -1);
    }

    public override void OnFrame()
    {
        if (Area.IsPressed) TrackPointer();
    }

    private void TrackPointer() => _isTap &= Vector2.Distance(Controls.Pointer, _pressPosition) <= MaxTapMovement;
}
