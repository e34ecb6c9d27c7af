namespace Fenwaith.Game;

/// <summary>Turns keys and mouse buttons into fire, and shows on the buttons how far the weapons have loaded.</summary>
public sealed class FireButton : Component
{
    private const int LeftMouse = 0, RightMouse = 1;

    public required GameHudController gameHudCtrl { get; init; }
    public required Gauge fireButtonIndicator { get; init; }
    public required Gauge fireRocketButtonIndicator { get; init; }
    public Node? LightFireButton { get; init; }
    public Node? RocketFireButton { get; init; }

    private static bool HasMouse => Controls.IsPointerCaptured;

    public override void Started() => SetupFireButtons();

    /// <summary>Called again when the own vehicle has its weapons.</summary>
    public void SetupFireButtons()
    {
        LightFireButton?.IsOn = false; // the large button fires all guns
        if (GameManager.Instance?.GetMyTankController() is { } own && !own.IsWeaponType(WeaponType.rocket)) RocketFireButton?.IsOn = false;
    }

    public void UpdateFireButtonIndicator(int weaponType, float fill)
    {
        if (weaponType != (int)WeaponType.rocket) fireButtonIndicator.Fill = fill;
        else fireRocketButtonIndicator.Fill = gameHudCtrl.GetActualRocketCapacity() < 1 ? 0 : fill;
    }

    public override void Frame()
    {
        if (Outside.MotionController is { IsConnected: true }) ReadMotionController(UserSettings.Instance);
        else if (AppManager.UseKeyboardAndMouse) ReadKeys();
    }

    private void ReadKeys()
    {
        if (Controls.WentDown(Key.Space) || (HasMouse && Controls.PointerWentDown(LeftMouse))) gameHudCtrl.OnClickFireButton();
        if (Controls.WentUp(Key.Space) || Controls.PointerWentUp(LeftMouse)) gameHudCtrl.OnExitFireButton();
        Obey(Key.N, WeaponType.light);
        Obey(Key.M, WeaponType.rocket);
        if (HasMouse && Controls.PointerWentDown(RightMouse)) gameHudCtrl.OnClickRocketFireButton();
        if (Controls.PointerWentUp(RightMouse)) gameHudCtrl.OnExitRocketFireButton();
        if (Controls.WentDown(Key.F)) gameHudCtrl.OnClickShieldActivate();
        if (Controls.WentDown(Key.R)) gameHudCtrl.LockAiming();
    }

    private void Obey(Key key, WeaponType weapon)
    {
        if (Controls.WentDown(key)) gameHudCtrl.OnClickFireButton((int)weapon);
        if (Controls.WentUp(key)) gameHudCtrl.OnExitFireButton((int)weapon);
    }

    /// <summary>Held keys are told in every frame.</summary>
    private void ReadMotionController(UserSettings keys)
    {
        if (keys.GetBlasterKey(keys.ShieldButton)) gameHudCtrl.OnClickShieldActivate();
        var all = keys.GetBlasterKey(keys.FireButton);
        Hold(WeaponType.light, all || keys.GetBlasterKey(keys.FirePrimaryButton));
        Hold(WeaponType.rocket, all || keys.GetBlasterKey(keys.FireRocketButton));
    }

    private void Hold(WeaponType weapon, bool isHeld)
    {
        if (isHeld) gameHudCtrl.OnClickFireButton((int)weapon);
        else gameHudCtrl.OnExitFireButton((int)weapon);
    }
}
