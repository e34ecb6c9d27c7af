namespace Fenwaith.Game;

/// <summary>Puts the vehicle that goes into battle on the lobby's stand.</summary>
public sealed class LobbyVehicle : Component
{
    public required CameraAspect Lens { get; init; }

    public void Show(Tank tank) => Begin(PutWhenReady(tank));

    private IEnumerator<Wait> PutWhenReady(Tank tank)
    {
        while (!Library.IsPrepared(tank.TemplateIconPath)) yield return Wait.Frames(1);
        if (DroneIcon.Make(tank.GetTankID(), Node) is { } vehicle) Lens.Fit(vehicle.Reach);
    }
}
