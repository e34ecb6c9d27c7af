namespace Fenwaith.Game;

/// <summary>The free part of a showroom's page: dragging there turns what is shown, the wheel brings it nearer, a tap takes it.</summary>
public sealed class ShowRoomZoom : Component
{
    /// <summary>Units of the screen. A hand that moves farther turns the thing, and so does one that rests on it.</summary>
    private const float LongestTap = 16;
    private const double SecondsOfTap = 0.5;

    public required Button Area { get; init; }
    public required Action Tap { get; init; }

    private Vector2 _pointer, _from;
    private double _pressedAt;
    private bool _isHeld;

    public override void Created()
    {
        Area.Pressed = () => (_from, _pressedAt) = (Controls.Pointer, Clock.Now);
        Area.Clicked = () =>
        {
            if (Clock.Now <= _pressedAt + SecondsOfTap && Vector2.Distance(_from, Controls.Pointer) <= LongestTap) Tap();
        };
    }

    public override void Frame()
    {
        if (GarageManager.Instance is not { } garage) return;
        if (Area.IsPointed && Controls.Wheel != 0) garage.pathsManager.Lens.Zoom(Controls.Wheel);
        if (_isHeld && Area.IsPressed) garage.showRoomRotator.Drag((Controls.Pointer - _pointer) / Screen.Height);
        (_pointer, _isHeld) = (Controls.Pointer, Area.IsPressed);
    }
}
