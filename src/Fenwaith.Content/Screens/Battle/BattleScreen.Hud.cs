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
        var (pad, view) = SystemUtils.IsMobilePlatform ? (Pad(), new JoyController()) : (null, null);
        var hud = new GameHudController
        {
            digitalJoy = pad, cameraTouchPad = view,
            fireButton = fire, fireButtonRockets = rocket, shieldButton = shield, ShiedButtonIndicator = charge,
            sniperButton = sniper, aimSwitch = AimSwitch(), menuButton = menu,
            RocketCapacity = rockets, NoRocketsColor = 0xC92F24, RocketSign = rocket.Find("Sign")!.Get<Sign>(),
            chatButtons = messages, commandsButton = open, onKillSPectate = spectate, spectatedTankistInfo = watched,
            boosters = Boosters(boosters), boosterIcons = boosters, BoosterSketch = SketchOf,
            centerGunSight = new Node("Normal").Fill(), SniperGunSightParent = new Node("Zoomed").Fill(), gunSightIndicator = Sights.Reticle().Get<GunSightIndicator>(),
            HitMark = Sights.HitMark(), assistedStaticAiming = Sights.HelpRing().Get<AssistedAimingStaticIndicator>(),
            assistedActiveAiming = Sights.Lead().Get<AssistedAimingActiveIndicator>(), assistedOtherAimingTemplate = new(Sights.OtherMark),
            lockImage = new("LockOn", size: new(62, 62), on: false) { new Sign { Sketch = Signs.LockOn, Color = GameConfig.enemyColor } },
        };
        if (!SystemUtils.IsMobilePlatform) spectate.Add(Kit.Text(Words.HoldToLook, Theme.Small, Theme.Soft));
        spectate.Add(Dialogs.Answers(
            Buttons.Main(Words.NextPlayer, hud.OnClickFollowTeammateButton, height: Buttons.RowHeight).On(Key.Space).WithKey(Words.SpaceKey),
            Buttons.Quiet(Words.Leave, hud.OnClickQuitButton, height: Buttons.RowHeight).WithKey("Esc")).Wide(390));
        var help = new ShownWhile();
        hud.aimSwitch.With(help).And(help.If(static () => OptionsList.IsAimHelped, HudButtons.LockAim().As(out var lockAim)));
        shield.Add(charge);
        fire.Add(new FireButton { gameHudCtrl = hud, fireButtonIndicator = new(fireRing), fireRocketButtonIndicator = new(rocketRing), RocketFireButton = rocket });
        Press(fire, hud.OnClickFireButton, hud.OnExitFireButton);
        Press(rocket, hud.OnClickRocketFireButton, hud.OnExitRocketFireButton);
        Press(shield, hud.OnClickShieldActivate);
        Press(sniper, hud.OnClickSniperButton);
        Press(lockAim, hud.LockAiming);
        Press(camera, hud.OnClickCameraButton);
        Press(menu, hud.OnClickMenuButton);
        var screen = new Node("Hud") { hud, hud.lockImage, spectate, camera, hud.aimSwitch, sniper, shield, rocket, fire, menu }.Fill();
        return pad == null ? screen : screen.And(new Node("CameraTouchPad") { view! }, pad.Node);
    }

    private static DigitalJoyuUI Pad()
    {
        var pad = HudButtons.Pad(out var knob);
        var joystick = new DigitalJoyuUI { CenterJoy = knob };
        pad.Add(joystick);
        return joystick;
    }

    /// <summary>The switch of aim help, and above it for a moment what it has switched to.</summary>
    private static Node AimSwitch()
    {
        (Phrase Words, Sketch Sign, Color Color)[] kinds =
        [
            (Words.AimHelpIsOff, Signs.NoAimHelp, Theme.Faint), (Words.AimHelpForHeight, Signs.AimHelp, Theme.Text), (Words.GunAimsItself, Signs.AimHelp, Theme.Action), (Words.AimHelpIsOn, Signs.AimHelp, Theme.Action),
        ];
        Node[] signs = [.. kinds.Select(static kind => new Node(kind.Words.Name) { new Sign { Sketch = kind.Sign, Color = kind.Color } }.Fill(10))];
        Node[] messages = [.. kinds.Select(static kind => State(kind.Words.Name, kind.Words, kind.Sign, kind.Color).Pin(1, 0, 364 * HudButtons.Size, 122 * HudButtons.Size))];
        var switcher = new AutoAimSwitcher { Icons = signs, Messages = messages };
        var button = HudButtons.AimHelp().And(signs);
        Press(button, switcher.OnClick);
        return new Node("AimSwitch") { switcher, button }.Fill().And(messages);
    }

    private static void Press(Node button, Action pressed, Action? released = null) => (button.Get<Button>()!.Pressed, button.Get<Button>()!.Released) = (pressed, released);
}
