namespace Fenwaith.Content;

// The buttons of the battle HUD, and the panel that replaces them for spectators.
public static partial class BattleScreen
{
    private static Node Hud(out Node camera)
    {
        var fire = HudButtons.Fire(out var fireRing);
        var light = HudButtons.LightFire();
        var rocket = HudButtons.Rocket(out var rocketRing);
        var rockets = Frames.Text("", Theme.Small, 0x141B28, weight: FontWeight.SemiBold);
        rocket.Add(new Node("Count", size: new(30, 25)) { new RoundBox { Color = Theme.Text, Radius = 12.5f },
            rockets }.Pin(1, 1, -3));
        var shield = HudButtons.BuildShieldButton(out var shieldRing);
        var charge = new ButtonIndicator { Indicator = new(shieldRing) };
        var sniper = HudButtons.Sniper();
        camera = HudButtons.BuildCameraButton();
        var menu = Frames.RingButton("Menu", 24, IconSet.Menu, Color.White.Fade(0.2f), "Esc", out _).Pin(1, 1, 29, Margin);
        var spectate = Kit.Column(Kit.Text(out var watched, weight: FontWeight.SemiBold)).Named("Spectate");
        Icon[] boosters = [.. Enumerable.Range(0, 4).Select(static _ => new Icon { Color = Theme.Action })];
        var (messages, open) = QuickMessages();
        var touch = SystemUtils.IsMobilePlatform ? TouchControls.Build() : null;
        var hud = new GameHudController
        {
            digitalJoy = touch?.Find("Joystick")?.Get<DigitalJoyuUI>(),
            cameraTouchPad = touch?.Find("CameraTouchPad")?.Get<JoyController>(),
            fireButton = fire,
            fireButtonLight = light,
            fireButtonRockets = rocket,
            RocketIcon = rocket.Find("Sign")!.Get<Icon>(),
            RocketCapacity = rockets,
            NoRocketsColor = 0xC92F24,
            shieldButton = shield,
            ShiedButtonIndicator = charge,
            sniperButton = sniper,
            aimSwitch = AimHelpSwitch.Build(),
            menuButton = menu,
            chatButtons = messages,
            commandsButton = open,
            onKillSPectate = spectate,
            spectatedTankistInfo = watched,
            boosters = Boosters(boosters),
            boosterIcons = boosters,
            centerGunSight = new Node("Normal").Fill(),
            SniperGunSightParent = new Node("Zoomed").Fill(),
            gunSightIndicator = Crosshairs.Reticle().Get<GunSightIndicator>(),
            HitMarker = Crosshairs.HitMarker(),
            assistedStaticAiming = Crosshairs.AimHelpRing().Get<AssistedAimingStaticIndicator>(),
            assistedActiveAiming = Crosshairs.LeadMarker().Get<AssistedAimingActiveIndicator>(),
            assistedOtherAimingTemplate = new(Crosshairs.EnemyBrackets),
            lockImage = new("LockOn", size: new(62, 62), on: false)
            {
                new Icon { Shape = IconSet.LockOn, Color = GameConfig.enemyColor },
            },
        };
        FillSpectatorPanel(spectate, hud);
        AddAimLockButton(hud);
        shield.Add(charge);
        fire.Add(new FireButton
        {
            gameHudCtrl = hud,
            fireButtonIndicator = new(fireRing),
            fireRocketButtonIndicator = new(rocketRing),
            LightFireButton = light,
            RocketFireButton = rocket,
        });
        SetPressActions(fire, hud.OnClickFireButton, hud.OnExitFireButton);
        SetPressActions(light, hud.OnClickLightFireButton, hud.OnExitLightFireButton);
        SetPressActions(rocket, hud.OnClickRocketFireButton, hud.OnExitRocketFireButton);
        SetPressActions(shield, hud.OnClickShieldActivate);
        SetPressActions(camera, hud.OnClickCameraButton);
        sniper.Add(new SniperButton());
        menu.Add(new MenuButton());
        var screen = new Node("Hud")
        {
            hud,
            hud.lockImage,
            spectate,
            camera,
            hud.aimSwitch,
            sniper,
            shield,
            rocket,
            light,
            fire,
            menu,
        }.Fill();
        if (touch != null) return screen.And(touch);
        var aside = new VisibilityRules();
        return screen.With(aside).And(
            aside.If(CanGoAside, HudButtons.SidestepLeft()),
            aside.If(CanGoAside, HudButtons.SidestepRight()));

        static bool CanGoAside() => TouchControls.CanStrafe() && GameManager.Instance is { IsEnabledMyTankControll: true };
    }

    /// <summary>
    /// Fills the panel that players see after their vehicle has been destroyed, while they watch a teammate. Its buttons switch to the next
    /// teammate or leave the battle.
    /// </summary>
    private static void FillSpectatorPanel(Node panel, GameHudController hud)
    {
        panel.Gap(10).Pad(24, 14).CrossAlign(0).Width(440).With(Frames.Panel()).Pin(0, 0, Margin, Margin).IsOn = false;
        if (!SystemUtils.IsMobilePlatform) panel.Add(Kit.Text(Words.HoldToLook, Theme.Small, Theme.Soft));
        var next = Buttons.Main(Words.NextPlayer, hud.OnClickFollowTeammateButton, height: Buttons.SecondaryHeight);
        panel.Add(Dialogs.Answers(
            next.OnKey(Key.Space).WithKey(Words.SpaceKey),
            Buttons.Secondary(Words.Leave, hud.OnClickQuitButton)).Width(390));
    }

    /// <summary>
    /// Adds the button that locks aim assist on to one enemy. In rooms for veterans, the button is hidden while aim assist is off, because
    /// no enemy is marked then.
    /// </summary>
    private static void AddAimLockButton(GameHudController hud)
    {
        var ring = new VisibilityRules();
        var button = HudButtons.LockAim();
        hud.aimSwitch!.With(ring)
            .And(ring.If(static () => OptionsList.IsAutoAimOn || !GameNetwork.IsVeteranRoom(), button));
        var locked = new Node("Locked") { new Arc { Width = 5, Color = Theme.Action } }.Fill();
        button.Find("Ring")!.Add(
            ring.If(static () => AssistedAimingController.Instance is { StaticVisual.IsLocked: true }, locked));
        SetPressActions(button, hud.LockAiming);
    }

    private static void SetPressActions(Node node, Action pressed, Action? released = null)
    {
        var button = node.Get<Button>()!;
        button.Pressed = pressed;
        button.Released = released;
    }
}
