namespace Fenwaith.Content;

// The buttons of the battle HUD, and the panel that replaces them for spectators.
public static partial class BattleScreen
{
    private static Node BuildHud(out Node cameraButton)
    {
        var fireButton = HudButtons.BuildFireButton(out var fireCooldownRing);
        var lightFireButton = HudButtons.BuildLightFireButton();
        var rocketButton = HudButtons.BuildRocketButton(out var rocketCooldownRing);
        var rocketCountLabel = Frames.CreateLabel("", Theme.SmallFontSize, 0x141B28, weight: FontWeight.SemiBold);
        rocketButton.Add(new Node("Count", size: new(30, 25)) { new RoundedPanel { Color = Theme.TextColor, Radius = 12.5f },
            rocketCountLabel }.Pin(1, 1, -3));
        var shieldButton = HudButtons.BuildShieldButton(out var shieldCooldownRing);
        var shieldIndicator = new ButtonIndicator { Indicator = new(shieldCooldownRing) };
        var scopeButton = HudButtons.BuildScopeButton();
        cameraButton = HudButtons.BuildCameraButton();
        var menuButton = Frames.BuildRoundHudButton("Menu", 24, IconSet.Menu, Color.White.Fade(0.2f), "Esc", out _).Pin(1, 1, 29, Margin);
        var spectatorPanel = Layout.Column(Layout.Text(out var watchedPlayerLabel, weight: FontWeight.SemiBold)).Named("Spectate");
        Icon[] boosterIcons = [.. Enumerable.Range(0, 4).Select(static _ => new Icon { Color = Theme.PrimaryColor })];
        var (messageList, openChatButton) = BuildQuickMessages();
        var touchControls = SystemUtils.IsMobilePlatform ? TouchControls.Build() : null;
        var hud = new GameHudController
        {
            digitalJoy = touchControls?.Find("Joystick")?.Get<DigitalJoyuUI>(),
            cameraTouchPad = touchControls?.Find("CameraTouchPad")?.Get<JoyController>(),
            fireButton = fireButton,
            fireButtonLight = lightFireButton,
            fireButtonRockets = rocketButton,
            RocketIcon = rocketButton.Find("Sign")!.Get<Icon>(),
            RocketCapacity = rocketCountLabel,
            NoRocketsColor = 0xC92F24,
            shieldButton = shieldButton,
            ShiedButtonIndicator = shieldIndicator,
            sniperButton = scopeButton,
            aimAssistSwitch = AimAssistSwitch.Build(),
            menuButton = menuButton,
            chatButtons = messageList,
            commandsButton = openChatButton,
            onKillSPectate = spectatorPanel,
            spectatedTankistInfo = watchedPlayerLabel,
            boosters = BuildBoosters(boosterIcons),
            boosterIcons = boosterIcons,
            centerGunSight = new Node("Normal").Fill(),
            SniperGunSightParent = new Node("Zoomed").Fill(),
            gunSightIndicator = Crosshairs.BuildReticle().Get<GunSightIndicator>(),
            HitMarker = Crosshairs.BuildHitMarker(),
            assistedStaticAiming = Crosshairs.BuildAimAssistRing().Get<AssistedAimingStaticIndicator>(),
            assistedActiveAiming = Crosshairs.BuildLeadIndicator().Get<AssistedAimingActiveIndicator>(),
            assistedOtherAimingTemplate = new(Crosshairs.BuildEnemyBrackets),
            lockImage = new("LockOn", size: new(62, 62), isOn: false)
            {
                new Icon { Shape = IconSet.LockOn, Color = GameConfig.enemyColor },
            },
        };
        FillSpectatorPanel(spectatorPanel, hud);
        AddAimLockButton(hud);
        shieldButton.Add(shieldIndicator);
        fireButton.Add(new FireButton
        {
            gameHudCtrl = hud,
            fireButtonIndicator = new(fireCooldownRing),
            fireRocketButtonIndicator = new(rocketCooldownRing),
            LightFireButton = lightFireButton,
            RocketFireButton = rocketButton,
        });
        SetPressActions(fireButton, hud.OnClickFireButton, hud.OnExitFireButton);
        SetPressActions(lightFireButton, hud.OnClickLightFireButton, hud.OnExitLightFireButton);
        SetPressActions(rocketButton, hud.OnClickRocketFireButton, hud.OnExitRocketFireButton);
        SetPressActions(shieldButton, hud.OnClickShieldActivate);
        SetPressActions(cameraButton, hud.OnClickCameraButton);
        scopeButton.Add(new SniperButton());
        menuButton.Add(new MenuButton());
        var screen = new Node("Hud")
        {
            hud,
            hud.lockImage,
            spectatorPanel,
            cameraButton,
            hud.aimAssistSwitch,
            scopeButton,
            shieldButton,
            rocketButton,
            lightFireButton,
            fireButton,
            menuButton,
        }.Fill();
        if (touchControls != null) return screen.WithChildren(touchControls);
        var strafeRules = new VisibilityRules();
        return screen.With(strafeRules).WithChildren(
            strafeRules.ShowIf(CanStrafe, HudButtons.BuildStrafeLeftButton()),
            strafeRules.ShowIf(CanStrafe, HudButtons.BuildStrafeRightButton()));

        static bool CanStrafe() => TouchControls.CanStrafe() && GameManager.Instance is { IsEnabledMyTankControll: true };
    }

    /// <summary>
    /// Fills the panel that players see after their vehicle has been destroyed, while they watch a teammate. Its buttons switch to the next
    /// teammate or leave the battle.
    /// </summary>
    private static void FillSpectatorPanel(Node panel, GameHudController hud)
    {
        panel.Gap(10).Pad(24, 14).CrossAlign(0).Width(440).With(Frames.CreatePanel()).Pin(0, 0, Margin, Margin).IsOn = false;
        if (!SystemUtils.IsMobilePlatform) panel.Add(Layout.Text(UiText.HoldToLookAround, Theme.SmallFontSize, Theme.MutedText));
        var nextButton = Buttons.BuildPrimaryButton(UiText.NextPlayer, hud.OnClickFollowTeammateButton,
            height: Buttons.SecondaryButtonHeight);
        panel.Add(Dialogs.BuildAnswerButtons(
            nextButton.WithShortcut(Key.Space).WithKeyCap(UiText.SpaceKey),
            Buttons.BuildSecondaryButton(UiText.Leave, hud.OnClickQuitButton)).Width(390));
    }

    /// <summary>
    /// Adds the button that locks aim assist on to one enemy. In rooms for veterans, the button is hidden while aim assist is off, because
    /// no enemy is marked then.
    /// </summary>
    private static void AddAimLockButton(GameHudController hud)
    {
        var rules = new VisibilityRules();
        var button = HudButtons.BuildAimLockButton();
        hud.aimAssistSwitch!.With(rules)
            .WithChildren(rules.ShowIf(static () => OptionsList.IsAutoAimOn || !GameNetwork.IsVeteranRoom(), button));
        var lockedRing = new Node("Locked") { new Arc { Width = 5, Color = Theme.PrimaryColor } }.Fill();
        button.Find("Ring")!.Add(
            rules.ShowIf(static () => AssistedAimingController.Instance is { StaticVisual.IsLocked: true }, lockedRing));
        SetPressActions(button, hud.LockAiming);
    }

    private static void SetPressActions(Node node, Action onPressed, Action? onReleased = null)
    {
        var button = node.Get<Button>()!;
        button.Pressed = onPressed;
        button.Released = onReleased;
    }
}
