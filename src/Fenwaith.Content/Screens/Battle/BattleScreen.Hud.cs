namespace Fenwaith.Content;

// Buttons with their keys, and what a spectator has in their place.
public static partial class BattleScreen
{
    private static Node Hud(out Node camera)
    {
        var (fire, rocket, shield, sniper) = (HudButtons.Fire(out var fireRing), HudButtons.Rocket(out var rocketRing), HudButtons.Shield(out var shieldRing), HudButtons.Sniper());
        camera = HudButtons.Camera();
        var menu = Frames.RingButton("Menu", 24, Signs.Menu, Color.White.Fade(0.2f), "Esc", out _).Pin(1, 1, 29, Margin);
        var (rockets, watched) = (Frames.Text("", Theme.Small, 0x141B28, weight: FontWeight.SemiBold), Frames.Text("", weight: FontWeight.SemiBold));
        rocket.Add(new Node("Count", size: new(30, 25)) { new Plate { Color = Theme.Text, Radius = 12.5f }, rockets }.Pin(1, 1, -3));
        var charge = new ButtonIndicator { Indicator = new(shieldRing) };
        var spectate = Kit.Column(Kit.Text(watched)).Gap(10).Pad(24, 18).Across(0).Wide(440).With(Frames.Panel()).Pin(0, 0, Margin, Margin).Named("Spectate");
        spectate.IsOn = false;
        Sign[] boosters = [.. Enumerable.Range(0, 4).Select(static _ => new Sign { Color = Theme.Action })];
        var (messages, open) = QuickMessages();
        var light = HudButtons.LightFire();
        var touch = SystemUtils.IsMobilePlatform ? TouchControls.Build() : null;
        var hud = new GameHudController
        {
            digitalJoy = touch?.Find("Joystick")?.Get<DigitalJoyuUI>(), cameraTouchPad = touch?.Find("CameraTouchPad")?.Get<JoyController>(),
            fireButton = fire, fireButtonLight = light, fireButtonRockets = rocket, shieldButton = shield, ShiedButtonIndicator = charge,
            sniperButton = sniper, aimSwitch = AimSwitch.Build(), menuButton = menu,
            RocketCapacity = rockets, NoRocketsColor = 0xC92F24, RocketSign = rocket.Find("Sign")!.Get<Sign>(),
            chatButtons = messages, commandsButton = open, onKillSPectate = spectate, spectatedTankistInfo = watched,
            boosters = Boosters(boosters), boosterIcons = boosters,
            centerGunSight = new Node("Normal").Fill(), SniperGunSightParent = new Node("Zoomed").Fill(), gunSightIndicator = Sights.Reticle().Get<GunSightIndicator>(),
            HitMark = Sights.HitMark(), assistedStaticAiming = Sights.HelpRing().Get<AssistedAimingStaticIndicator>(),
            assistedActiveAiming = Sights.Lead().Get<AssistedAimingActiveIndicator>(), assistedOtherAimingTemplate = new(Sights.OtherMark),
            lockImage = new("LockOn", size: new(62, 62), on: false) { new Sign { Sketch = Signs.LockOn, Color = GameConfig.enemyColor } },
        };
        if (!SystemUtils.IsMobilePlatform) spectate.Add(Kit.Text(Words.HoldToLook, Theme.Small, Theme.Soft));
        spectate.Add(Dialogs.Answers(
            Buttons.Main(Words.NextPlayer, hud.OnClickFollowTeammateButton, height: Buttons.QuietHeight).On(Key.Space).WithKey(Words.SpaceKey),
            Buttons.Quiet(Words.Leave, hud.OnClickQuitButton).WithKey("Esc")).Wide(390));
        var help = new ShownWhile();
        hud.aimSwitch.With(help).And(help.If(static () => OptionsList.IsAimHelped, HudButtons.LockAim().As(out var lockAim)));
        var locked = new Node("Locked") { new Arc { Width = 5, Color = Theme.Action } }.Fill();
        lockAim.Find("Ring")!.Add(help.If(static () => AssistedAimingController.Instance is { StaticVisual.IsLocked: true }, locked));
        shield.Add(charge);
        fire.Add(new FireButton
        {
            gameHudCtrl = hud, fireButtonIndicator = new(fireRing), fireRocketButtonIndicator = new(rocketRing), LightFireButton = light, RocketFireButton = rocket,
        });
        Press(fire, hud.OnClickFireButton, hud.OnExitFireButton);
        Press(light, hud.OnClickLightFireButton, hud.OnExitLightFireButton);
        Press(rocket, hud.OnClickRocketFireButton, hud.OnExitRocketFireButton);
        Press(shield, hud.OnClickShieldActivate);
        Press(lockAim, hud.LockAiming);
        Press(camera, hud.OnClickCameraButton);
        sniper.Add(new SniperButton());
        menu.Add(new MenuButton());
        var screen = new Node("Hud") { hud, hud.lockImage, spectate, camera, hud.aimSwitch, sniper, shield, rocket, light, fire, menu }.Fill();
        if (touch != null) return screen.And(touch);
        var aside = new ShownWhile();
        return screen.With(aside).And(aside.If(CanGoAside, HudButtons.AsideLeft()), aside.If(CanGoAside, HudButtons.AsideRight()));

        static bool CanGoAside() => TouchControls.CanStrafe() && GameManager.Instance is { IsEnabledMyTankControll: true };
    }

    private static void Press(Node button, Action pressed, Action? released = null) => (button.Get<Button>()!.Pressed, button.Get<Button>()!.Released) = (pressed, released);
}
