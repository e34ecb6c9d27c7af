namespace Fenwaith.Game;

/// <summary>
/// The free area of a showroom page. Dragging turns the item, the mouse wheel or two fingers zoom, and a tap selects the item.
/// </summary>
public sealed class ShowRoomZoom : Component
{
    /// <summary>
    /// Maximum distance, in screen units, that the pointer may move during a tap. If it moves farther, or if the press takes longer than
    /// <see cref="MaxTapSeconds"/>, the item is turned instead of selected.
    /// </summary>
    private const float MaxTapMovement = 16;
    private const double MaxTapSeconds = 0.5;

    public required Button Area { get; init; }
    public required Action Tap { get; init; }

    private Vector2 _pointer, _pressPosition;
    private double _pressedAt;
    private bool _isHeld, _isTap;

    public override void Created()
    {
        Area.Pressed = Press;
        Area.Clicked = Click;
    }

    private void Press()
    {
        _pressPosition = Controls.Pointer;
        _pressedAt = Clock.Now;
        _isTap = !Area.IsPressed || GarageManager.IsPointerOnItem; // the area isn't pressed if the player clicked with the keyboard
    }

    private void Click()
    {
        var isBrief = _isTap && Clock.Now <= _pressedAt + MaxTapSeconds;
        if (isBrief && Vector2.Distance(_pressPosition, Controls.Pointer) <= MaxTapMovement) Tap();
    }

    public override void Frame()
    {
        if (GarageManager.Instance is not { } garage) return;
        if (Area.IsHovered && Controls.Wheel != 0) garage.pathsManager.Lens.Zoom(Controls.Wheel);
        if (Controls.Touches is [var one, var other, ..] && one.StartWidget == Area && other.StartWidget == Area)
        {
            _isTap = false;
            var before = GetDistance(one.Position - one.Delta, other.Position - other.Delta);
            garage.pathsManager.Lens.ZoomIn(GetDistance(one.Position, other.Position) / before);
            garage.showRoomRotator.Drag(default); // stops the rotation while the player zooms
        }
        else if (_isHeld && Area.IsPressed) garage.showRoomRotator.Drag((Controls.Pointer - _pointer) / Screen.Height);
        _pointer = Controls.Pointer;
        _isHeld = Area.IsPressed;
    }

    private static float GetDistance(Vector2 one, Vector2 other) => MathF.Max(Vector2.Distance(one, other), 1);
}
