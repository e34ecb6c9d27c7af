namespace Fenwaith.Game;

/// <summary>The free area of a showroom page. Dragging turns the item, the mouse wheel or two fingers zoom, a tap selects.</summary>
public sealed class ShowRoomZoom : Component
{
    /// <summary>Maximum distance, in screen units, that the pointer may move during a tap, even if it returns.</summary>
    private const float MaxTapMovement = 16;
    private const double MaxTapSeconds = 0.5;

    public required Button Area { get; init; }
    public required Action Tap { get; init; }

    private Vector2 _lastPointerPosition, _pressPosition;
    private double _pressTime;
    private bool _wasPressed; // in the last frame
    private bool _isTap; // whether the press can still become a tap

    public override void OnCreated()
    {
        Area.Pressed = Press;
        Area.Clicked = Click;
    }

    private void Press()
    {
        _pressPosition = Controls.Pointer;
        _pressTime = Clock.Now;
        _isTap = !Area.IsPressed || HangarExhibit.IsUnderPointer; // a click with the keyboard doesn't press the area
    }

    private void Click()
    {
        var isQuickTap = _isTap && Clock.Now <= _pressTime + MaxTapSeconds;
        if (isQuickTap && Vector2.Distance(_pressPosition, Controls.Pointer) <= MaxTapMovement) Tap();
    }

    public override void OnFrame()
    {
        if (GarageManager.Instance is not { } hangar) return;
        var lens = hangar.Views.CameraLens;
        if (Area.IsHovered && Controls.WheelNotches != 0) lens.ZoomBySteps(Controls.WheelNotches);
        if (IsPinching())
        {
            _isTap = false;
            lens.Magnify(GetPinchFactor(Controls.Touches[0], Controls.Touches[1]));
            hangar.ShowroomCamera.Drag(default); // stops the rotation while the player zooms
        }
        else if (_wasPressed && Area.IsPressed)
            hangar.ShowroomCamera.Drag((Controls.Pointer - _lastPointerPosition) / Screen.Height);
        _lastPointerPosition = Controls.Pointer;
        _wasPressed = Area.IsPressed;
    }

    private bool IsPinching()
    {
        var touches = Controls.Touches;
        return touches.Length >= 2 && touches[0].StartWidget == Area && touches[1].StartWidget == Area;
    }

    /// <summary>Returns how many times as far apart two fingers are as in the last frame.</summary>
    private static float GetPinchFactor(in Touch firstTouch, in Touch secondTouch)
    {
        var oldDistance = GetDistance(firstTouch.Position - firstTouch.Delta, secondTouch.Position - secondTouch.Delta);
        return GetDistance(firstTouch.Position, secondTouch.Position) / oldDistance;
    }

    private static float GetDistance(Vector2 a, Vector2 b) => MathF.Max(Vector2.Distance(a, b), 1);
}
