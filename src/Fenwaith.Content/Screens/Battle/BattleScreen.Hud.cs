namespace Fenwaith.Content;

// The buttons of the battle HUD, and the panel that replaces them for spectators.
public static partial class BattleScreen
{
    private static Node BuildHud(Node cameraButton)
    {
        var fireButton = HudButtons.BuildFireButton();
        var lightFireButton = HudButtons.BuildLightFireButton();
        var rocketButton = HudButtons.BuildRocketButton();
        var shieldButton = HudButtons.BuildShieldButton();
        var scopeButton = HudButtons.BuildScopeButton();
        var menuButton = Frames.BuildRoundHudButton("Menu", 24, IconSet.Menu, Color.White.Fade(0.2f), "Esc").Pin(1, 1, 29, Margin);
        var aimAssistSwitch = AimAssistSwitch.Build();
        var touchControls = SystemUtils.IsMobilePlatform ? TouchControls.Build() : null;
        var rocketCountLabel = Frames.CreateLabel("", Theme.SmallFontSize, 0x141B28, weight: FontWeight.SemiBold);
        var shieldIndicator = new ButtonIndicator { Indicator = new(shieldButton.GetRing()) };
        var watchedPlayerLabel = Frames.CreateLabel("", weight: FontWeight.SemiBold);
        var spectatorPanel = Layout.Column(Layout.Text(watchedPlayerLabel)).Named("Spectate");
        var lockMarker = new Node("LockOn", size: new(62, 62), isOn: false)
        {
            new Icon { Shape = IconSet.LockOn, Color = GameConfig.enemyColor },
        };
        Icon[] boosterIcons = [.. Enumerable.Range(0, 4).Select(static _ => new Icon { Color = Theme.PrimaryColor })];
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
            aimAssistSwitch = aimAssistSwitch,
            menuButton = menuButton,
            chatButtons = BuildMessageList(),
            commandsButton = BuildChatButton("Talk", Theme.TextColor),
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
            lockImage = lockMarker,
        };
        var fireButtonController = new FireButton
        {
            gameHudCtrl = hud,
            fireButtonIndicator = new(fireButton.GetRing()),
            fireRocketButtonIndicator = new(rocketButton.GetRing()),
            LightFireButton = lightFireButton,
            RocketFireButton = rocketButton,
        };
        FillSpectatorPanel(spectatorPanel, hud);
        AddAimLockButton(aimAssistSwitch, hud);
        var screen = new Node("Hud")
        {
            hud,
            lockMarker,
            spectatorPanel,
            cameraButton.WhenPressed(hud.OnClickCameraButton),
            aimAssistSwitch,
            scopeButton.With(new SniperButton()),
            shieldButton.With(shieldIndicator).WhenPressed(hud.OnClickShieldActivate),
            rocketButton.WithChildren(BuildRocketCount(rocketCountLabel))
                .WhenPressed(hud.OnClickRocketFireButton, hud.OnExitRocketFireButton),
            lightFireButton.WhenPressed(hud.OnClickLightFireButton, hud.OnExitLightFireButton),
            fireButton.With(fireButtonController).WhenPressed(hud.OnClickFireButton, hud.OnExitFireButton),
            menuButton.With(new MenuButton()),
        }.Fill();
        return touchControls == null ? AddStrafeButtons(screen) : screen.WithChildren(touchControls);
    }

    private static Node BuildRocketCount(Label label) =>
        new Node("Count", size: new(30, 25)) { new RoundedPanel { Color = Theme.TextColor, Radius = 12.5f }, label }.Pin(1, 1, -3);

    private static Node AddStrafeButtons(Node screen)
    {
        var rules = new VisibilityRules();
        return screen.With(rules).WithChildren(
            rules.ShowIf(CanStrafe, HudButtons.BuildStrafeLeftButton()),
            rules.ShowIf(CanStrafe, HudButtons.BuildStrafeRightButton()));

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
    private static void AddAimLockButton(Node aimAssistSwitch, GameHudController hud)
    {
        var rules = new VisibilityRules();
        var button = HudButtons.BuildAimLockButton().WhenPressed(hud.LockAiming);
        aimAssistSwitch.With(rules)
            .WithChildren(rules.ShowIf(static () => OptionsList.IsAutoAimOn || !GameNetwork.IsVeteranRoom(), button));
        var lockedRing = new Node("Locked") { new Arc { Width = 5, Color = Theme.PrimaryColor } }.Fill();
        button.GetRing().Node.Add(
            rules.ShowIf(static () => AssistedAimingController.Instance is { StaticVisual.IsLocked: true }, lockedRing));
    }

    /// <summary>Sets what happens while a button is held down, and when it is released.</summary>
    private static Node WhenPressed(this Node node, Action onPressed, Action? onReleased = null)
    {
        var button = node.Get<Button>()!;
        button.Pressed = onPressed;
        button.Released = onReleased;
        return node;
    }
}
