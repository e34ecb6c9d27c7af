namespace Fenwaith.Game;

/// <summary>Fires with keys and mouse buttons, and shows the reload progress on the touch buttons.</summary>
public sealed class FireButton : Component
{
    private const int LeftMouse = 0, RightMouse = 1;

    private readonly HashSet<WeaponType> _held = [];

    public required GameHudController gameHudCtrl { get; init; }
    public required Gauge fireButtonIndicator { get; init; }
    public required Gauge fireRocketButtonIndicator { get; init; }
    public Node? LightFireButton { get; init; }
    public Node? RocketFireButton { get; init; }

    private static bool HasMouse => Controls.IsPointerCaptured;

    public override void Started() => SetupFireButtons();

    /// <summary>Hides the fire buttons that the player's vehicle doesn't need. Called again once the vehicle has its weapons.</summary>
    public void SetupFireButtons()
    {
        LightFireButton?.IsOn = false; // the large fire button fires all guns
        if (GameManager.Instance?.GetMyTankController() is { } own && !own.IsWeaponType(WeaponType.rocket))
            RocketFireButton?.IsOn = false;
    }

    public void UpdateFireButtonIndicator(int weaponType, float fill)
    {
        if (weaponType != (int)WeaponType.rocket) fireButtonIndicator.Fill = fill;
        else fireRocketButtonIndicator.Fill = gameHudCtrl.GetActualRocketCapacity() < 1 ? 0 : fill;
    }

    public override void Frame()
    {
        if (ExternalServices.MotionController is { IsConnected: true }) ReadMotionController(UserSettings.Instance);
        else if (AppManager.UseKeyboardAndMouse) ReadKeys();
    }

    private void ReadKeys()
    {
        Hold(WeaponType.light, IsHeld(Key.Space) || IsHeld(Key.N) || IsHeld(LeftMouse));
        Hold(WeaponType.rocket, IsHeld(Key.M) || IsHeld(RightMouse));
        if (Controls.WentDown(Key.F)) gameHudCtrl.OnClickShieldActivate();
        if (Controls.WentDown(Key.R)) gameHudCtrl.LockAiming();
    }

    // A key or button may be pressed and released within one frame.
    private static bool IsHeld(Key key) => Controls.IsDown(key) || Controls.WentDown(key);
    private static bool IsHeld(int button) => HasMouse && (Controls.PointerIsDown(button) || Controls.PointerWentDown(button));

    private void ReadMotionController(UserSettings keys)
    {
        if (keys.GetBlasterKey(keys.ShieldButton)) gameHudCtrl.OnClickShieldActivate();
        var all = keys.GetBlasterKey(keys.FireButton);
        Hold(WeaponType.light, all || keys.GetBlasterKey(keys.FirePrimaryButton));
        Hold(WeaponType.rocket, all || keys.GetBlasterKey(keys.FireRocketButton));
    }

    /// <summary>
    /// Fires while the trigger is held. This repeats every frame, because the player may have pressed it before the controls were enabled.
    /// </summary>
    private void Hold(WeaponType weapon, bool isHeld)
    {
        if (isHeld)
        {
            _held.Add(weapon);
            gameHudCtrl.OnClickFireButton((int)weapon);
        }
        else if (_held.Remove(weapon)) gameHudCtrl.OnExitFireButton((int)weapon);
    }
}
