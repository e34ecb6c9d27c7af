namespace Fenwaith.Game;

/// <summary>The free part of a showroom's page: dragging there turns what is shown, the wheel brings it nearer, a tap takes it.</summary>
public sealed class ShowRoomZoom : Component
{
    public required Button Area { get; init; }

    private Vector2 _pointer;
    private bool _isHeld;

    public override void Frame()
    {
        if (GarageManager.Instance is not { } garage) return;
        if (Area.IsPointed && Controls.Wheel != 0) garage.pathsManager.Lens.Zoom(Controls.Wheel);
        if (_isHeld && Area.IsPressed) garage.showRoomRotator.Drag((Controls.Pointer - _pointer) / Screen.Height);
        (_pointer, _isHeld) = (Controls.Pointer, Area.IsPressed);
    }
}
