namespace Fenwaith.Game;

/// <summary>Fires one shot when the player taps the screen outside the buttons. An image briefly shows where the finger was.</summary>
public sealed class Shooting : Component
{
    private const float fade_delay = 0.667f;

    private readonly BriefFlash _tapMark = new(fade_delay);
    private VehicleController? tankController;
    private bool fire_now;

    /// <summary>The touch area in which a tap fires the gun.</summary>
    public required JoyController joy { get; init; }
    public required Node shootbtn { get; init; }

    private static bool HasControl => GameManager.Instance is { IsEnabledMyTankControll: true };

    public override void OnCreated() => shootbtn.IsOn = false;

    public void Setup(VehicleController vehicle) => tankController = vehicle;

    public override void OnFrame()
    {
        var isTapped = joy.IsTap() && HasControl;
        if (isTapped) ShowTap(joy.GetTapPosition());
        else _tapMark.Update(shootbtn);
        if (isTapped == fire_now || tankController.OrNull() is not { } vehicle) return;
        fire_now = isTapped;
        if (isTapped) vehicle.Fire();
        else if (HasControl) vehicle.StopFire();
    }

    private void ShowTap(Vector2 pixel)
    {
        shootbtn.Position = new(pixel, 0);
        _tapMark.Play(shootbtn);
    }
}
