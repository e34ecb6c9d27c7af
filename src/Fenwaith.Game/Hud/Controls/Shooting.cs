namespace Fenwaith.Game;

/// <summary>Fires one shot when the player taps the screen outside the buttons. An image briefly shows where the finger was.</summary>
public sealed class Shooting : Component
{
    private const float fade_delay = 0.667f;

    private VehicleController? tankController;
    private double guiTextureActivationTime;
    private bool fire_now;

    /// <summary>The touch area in which a tap fires the gun.</summary>
    public required JoyController joy { get; init; }
    public required Node shootbtn { get; init; }

    private static bool IsInControl => GameManager.Instance is { IsEnabledMyTankControll: true };

    public override void Created() => shootbtn.IsOn = false;

    public void Setup(VehicleController vehicle) => tankController = vehicle;

    public override void Frame()
    {
        var isTapped = joy.IsTap() && IsInControl;
        if (isTapped) ShowAt(joy.GetTapPosition());
        else if (Clock.Now >= guiTextureActivationTime + fade_delay) shootbtn.IsOn = false;
        if (isTapped == fire_now || tankController.OrNull() is not { } own) return;
        fire_now = isTapped;
        if (isTapped) own.Fire();
        else if (IsInControl) own.StopFire();
    }

    private void ShowAt(Vector2 pixel)
    {
        guiTextureActivationTime = Clock.Now;
        shootbtn.Position = new(pixel, 0);
        shootbtn.IsOn = true;
        if (shootbtn.Get<Animator>() is not { } anim) return;
        anim.Set("state", 0);
        anim.Set("state", 1);
    }
}
