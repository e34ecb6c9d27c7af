namespace Fenwaith.Content;

/// <summary>The buttons of the battle HUD, and the panel that replaces them for spectators.</summary>
internal static class BattleControls
{
    public static GameHudController Create(PanelGameChat chat)
    {
        var touchControls = SystemUtils.IsMobilePlatform ? TouchControls.Build() : null;
        var targetRing = TargetMarkers.CreateAimAssistRing();
        var rocketButton = HudButtons.BuildRocketButton();
        var shieldButton = HudButtons.BuildShieldButton();
        var controls = new GameHudController
        {
            digitalJoy = touchControls?.Find("Joystick")?.Get<DigitalJoyuUI>(),
            cameraTouchPad = touchControls?.Find("CameraTouchPad")?.Get<JoyController>(),
            fireButton = HudButtons.BuildFireButton(),
            fireButtonLight = HudButtons.BuildLightFireButton(),
            fireButtonRockets = rocketButton,
            shieldButton = shieldButton,
            ShiedButtonIndicator = new() { Indicator = new(shieldButton.GetRing()) },
            SniperButton = HudButtons.BuildScopeButton(),
            menuButton = RoundButtons.Build("Menu", 24, IconSet.Menu, Color.White.Fade(0.2f), "Esc")
                .Pin(1, 1, 29, BattleScreen.Margin),
            AimAssistSwitch = AimAssistSwitch.Create(),
            Chat = chat,
            Spectator = new()
            {
                Node = Layout.Column().Named("Spectate"),
                VehicleLabel = Labels.CreateLabel("", weight: FontWeight.SemiBold),
            },
            Rockets = CreateRocketCounter(rocketButton),
            Boosters = CreateBoosterIcons(),
            GunSights = Crosshairs.CreateGunSights(),
            lockImage = new("LockOn", size: new(62, 62), isOn: false)
            {
                new Icon { Shape = IconSet.LockOn, Color = GameConfig.enemyColor },
            },
            assistedStaticAiming = targetRing,
            assistedActiveAiming = TargetMarkers.CreateLeadIndicator(),
            OtherEnemies = new(new(TargetMarkers.BuildEnemyBrackets), targetRing.Node),
        };
        return controls.PlaceOn(Build(controls, touchControls));
    }

    private static Node Build(GameHudController controls, Node? touchControls)
    {
        var fireButtonController = new FireButton
        {
            gameHudCtrl = controls,
            fireButtonIndicator = new(controls.fireButton.GetRing()),
            fireRocketButtonIndicator = new(controls.fireButtonRockets.GetRing()),
            LightFireButton = controls.fireButtonLight,
            RocketFireButton = controls.fireButtonRockets,
        };
        FillSpectatorPanel(controls);
        AddAimLockButton(controls);
        var node = new Node("Hud").Fill().WithChildren(
            controls.lockImage,
            controls.Spectator.Node,
            controls.GunSights.CameraButton.WhenPressed(controls.OnClickCameraButton),
            controls.AimAssistSwitch.Node,
            controls.SniperButton.With(new SniperButton()),
            controls.shieldButton.With(controls.ShiedButtonIndicator).WhenPressed(controls.OnClickShieldActivate),
            controls.fireButtonRockets.WhenPressed(controls.OnClickRocketFireButton, controls.OnExitRocketFireButton),
            controls.fireButtonLight.WhenPressed(controls.OnClickLightFireButton, controls.OnExitLightFireButton),
            controls.fireButton.With(fireButtonController).WhenPressed(controls.OnClickFireButton, controls.OnExitFireButton),
            controls.menuButton.With(new MenuButton()));
        return touchControls == null ? AddStrafeButtons(node) : node.WithChildren(touchControls);
    }

    private static RocketCounter CreateRocketCounter(Node rocketButton)
    {
        Color textColor = 0x141B28;
        var label = Labels.CreateLabel("", Theme.SmallFontSize, textColor, weight: FontWeight.SemiBold);
        rocketButton.Add(new Node("Count", size: new(30, 25))
        {
            new RoundedPanel { Color = Theme.TextColor, Radius = 12.5f },
            label,
        }.Pin(1, 1, -3));
        return new() { Label = label, Icon = rocketButton.Find("Sign")!.Get<Icon>()!, NormalColor = textColor, EmptyColor = 0xC92F24 };
    }

    private static BoosterIcons CreateBoosterIcons()
    {
        Icon[] icons = [.. Enumerable.Range(0, 4).Select(static _ => new Icon { Color = Theme.PrimaryColor })];
        return new() { Icons = icons, Node = Layout.Row([.. icons.Select(BuildSlot)]).Gap(5).Named("Boosters") };

        static Node BuildSlot(Icon icon) => new Node("Slot")
        {
            new RoundedPanel { Radius = 7, Color = Theme.RaisedSurface },
            new Node("Icon", size: new(20, 20)) { icon },
        }.Size(28, 28);
    }

    private static Node AddStrafeButtons(Node screen)
    {
        var rules = new VisibilityRules();
        return screen.With(rules).WithChildren(
            rules.ShowIf(CanStrafe, HudButtons.BuildStrafeLeftButton()),
            rules.ShowIf(CanStrafe, HudButtons.BuildStrafeRightButton()));

        static bool CanStrafe() => TouchControls.CanStrafe() && GameManager.Instance is { PlayerControls.AreEnabled: true };
    }

    /// <summary>
    /// Fills the panel that players see after their vehicle has been destroyed, while they watch a teammate. Its buttons switch to the next
    /// teammate or leave the battle.
    /// </summary>
    private static void FillSpectatorPanel(GameHudController controls)
    {
        var panel = controls.Spectator.Node;
        panel.Gap(10).Pad(24, 14).CrossAlign(Alignment.Centre).Width(440).With(Frames.CreatePanel())
            .Pin(0, 0, BattleScreen.Margin, BattleScreen.Margin);
        panel.IsOn = false;
        panel.Add(Layout.Text(controls.Spectator.VehicleLabel));
        if (!SystemUtils.IsMobilePlatform) panel.Add(Layout.Text(UiText.HoldToLookAround, Theme.SmallFontSize, Theme.MutedText));
        var nextButton = Buttons.BuildPrimaryButton(UiText.NextPlayer, controls.OnClickFollowTeammateButton,
            height: Buttons.SecondaryButtonHeight);
        panel.Add(Dialogs.BuildAnswerButtons(
            nextButton.WithShortcut(Key.Space).WithKeyCap(UiText.SpaceKey),
            Buttons.BuildSecondaryButton(UiText.Leave, controls.OnClickQuitButton)).Width(390));
    }

    /// <summary>
    /// Adds the button that locks aim assist on to one enemy. In rooms for veterans, the button is hidden while aim assist is off, because
    /// no enemy is marked then.
    /// </summary>
    private static void AddAimLockButton(GameHudController controls)
    {
        var rules = new VisibilityRules();
        var button = HudButtons.BuildAimLockButton().WhenPressed(controls.LockAiming);
        controls.AimAssistSwitch.Node.With(rules)
            .WithChildren(rules.ShowIf(static () => SwitchOption.AimAssist.IsCurrentlyOn || !GameNetwork.IsVeteranRoom(), button));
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
