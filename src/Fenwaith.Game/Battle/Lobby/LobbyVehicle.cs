namespace Fenwaith.Game;

/// <summary>Shows the player's selected vehicle on the stand in the lobby.</summary>
public sealed class LobbyVehicle : Component
{
    private Tank? _shownTank;

    public required CameraAspect CameraAspect { get; init; }

    public void Show(Tank tank)
    {
        if (tank == _shownTank) return;
        _shownTank = tank;
        Begin(ShowWhenLoaded(tank));
    }

    private IEnumerator<Wait> ShowWhenLoaded(Tank tank)
    {
        while (!Library.IsPrepared(tank.TemplateIconPath)) yield return Wait.ForFrames(1);
        if (tank != _shownTank) yield break; // another vehicle has been selected in the meantime
        for (var i = Node.ChildCount - 1; i >= 0; i--) Node.Child(i).Destroy();
        if (DroneIcon.Create(tank.Id, Node) is { } droneIcon) CameraAspect.AdaptToVehicleSize(droneIcon.Radius);
    }
}
