namespace Fenwaith.Content;

/// <summary>Creates the controls of a battle: its buttons, and what the player aims with.</summary>
internal static class BattleControls
{
    private const int BoosterSlotCount = 4;

    public static GameHudController Create(PanelGameChat chat)
    {
        var commands = new PlayerCommands();
        var menuButton = RoundButtons.Build("Menu", 24, IconSet.Menu, Color.White.Fade(0.2f), "Esc").With(new MenuButton(commands));
        var hud = new GameHudController
        {
            Commands = commands,
            WeaponButtons = CreateWeaponButtons(commands),
            AimAssistButton = AimAssistButtons.Create(commands, chat.Notice),
            MenuButton = menuButton.Pin(PinPoint.TopRight, 29, BattleScreen.Margin),
            Touch = SystemUtils.IsMobilePlatform ? TouchControls.Create(commands, chat) : null,
            Chat = chat,
            Spectator = CreateSpectatorPanel(commands),
            Boosters = CreateBoosterIcons(),
            GunSights = Crosshairs.CreateGunSights(commands),
            AimMarkers = TargetMarkers.Create(),
        };
        // Drawn in this order, so that buttons cover markers. The chat, the boosters and most crosshairs belong to other parts of the screen.
        var node = new Node("Hud").Fill().With(commands, chat.Notice).WithChildren(
            hud.AimMarkers.RocketLock,
            hud.Spectator.Node,
            hud.GunSights.CameraButton,
            hud.AimAssistButton.Node,
            hud.WeaponButtons.Scope,
            hud.WeaponButtons.Shield,
            hud.WeaponButtons.Fire.RocketFireButton,
            hud.WeaponButtons.Fire.LightFireButton,
            hud.WeaponButtons.Fire.Node,
            hud.MenuButton);
        if (hud.Touch is { } touchInput) node.Add(touchInput.Node); // includes strafe buttons
        else AddStrafeButtons(node);
        return hud.PlaceOn(node);
    }

    private static WeaponButtons CreateWeaponButtons(PlayerCommands commands)
    {
        var fireButton = HudButtons.BuildFireButton().WhenPressed(commands.FireGuns, commands.StopAllWeapons);
        var lightFireButton = HudButtons.BuildLightFireButton()
            .WhenPressed(() => commands.Fire(WeaponType.light), () => commands.StopFire(WeaponType.light));
        var rocketButton = HudButtons.BuildRocketButton()
            .WhenPressed(() => commands.Fire(WeaponType.rocket), () => commands.StopFire(WeaponType.rocket));
        var shieldButton = HudButtons.BuildShieldButton().WhenPressed(commands.RaiseShield);
        var shieldGauge = new ButtonIndicator { Indicator = new(shieldButton.GetRing()) };
        return new()
        {
            Fire = new FireButton
            {
                Commands = commands,
                Rockets = CreateRocketCounter(rocketButton),
                GunGauge = new(fireButton.GetRing()),
                RocketGauge = new(rocketButton.GetRing()),
                LightFireButton = lightFireButton,
                RocketFireButton = rocketButton,
            }.PlaceOn(fireButton),
            Shield = shieldButton.With(shieldGauge),
            ShieldGauge = shieldGauge,
            Scope = HudButtons.BuildScopeButton().With(new SniperButton(commands)),
        };
    }

    /// <summary>Adds the number of rockets to the corner of their button.</summary>
    private static RocketCounter CreateRocketCounter(Node rocketButton)
    {
        Color textColor = 0x141B28;
        var label = Labels.CreateLabel("", Theme.SmallFontSize, textColor, weight: FontWeight.SemiBold);
        rocketButton.Add(new Node("Count", size: new(30, 25))
        {
            new RoundedPanel { Color = Theme.TextColor, Radius = 12.5f },
            label,
        }.Pin(PinPoint.TopRight, insetX: -3));
        return new() { Label = label, Icon = rocketButton.GetIcon(), NormalColor = textColor, EmptyColor = 0xC92F24 };
    }

    private static BoosterIcons CreateBoosterIcons()
    {
        Icon[] icons = [.. Enumerable.Range(0, BoosterSlotCount).Select(static _ => new Icon { Color = Theme.PrimaryColor })];
        return new() { Icons = icons, Node = Layout.Row([.. icons.Select(BuildSlot)]).Gap(5).Named("Boosters") };

        static Node BuildSlot(Icon icon) => new Node("Slot")
        {
            new RoundedPanel { Radius = 7, Color = Theme.RaisedSurface },
            new Node("Icon", size: new(20, 20)) { icon },
        }.Size(28, 28);
    }

    private static void AddStrafeButtons(Node screen)
    {
        var rules = new VisibilityRules();
        screen.With(rules).WithChildren(
            rules.ShowIf(CanStrafeNow, HudButtons.BuildStrafeLeftButton()),
            rules.ShowIf(CanStrafeNow, HudButtons.BuildStrafeRightButton()));

        static bool CanStrafeNow() => TouchControls.CanStrafe() && GameManager.Instance is { PlayerControls.AreEnabled: true };
    }

    /// <summary>The panel for players whose vehicle is destroyed. They watch a teammate, and can switch to the next or leave.</summary>
    private static SpectatorPanel CreateSpectatorPanel(PlayerCommands commands)
    {
        var vehicleLabel = Labels.CreateLabel("", weight: FontWeight.SemiBold);
        var panel = Layout.Column(Layout.Text(vehicleLabel)).Gap(10).Pad(24, 14).CrossAlign(Alignment.Centre).Width(440)
            .With(Frames.CreatePanel()).Pin(PinPoint.BottomLeft, BattleScreen.Margin, BattleScreen.Margin).Named("Spectate");
        panel.IsOn = false;
        if (!SystemUtils.IsMobilePlatform) panel.Add(Layout.Text(UiText.HoldToLookAround, Theme.SmallFontSize, Theme.MutedText));
        var nextButton = Buttons.BuildPrimaryButton(UiText.NextPlayer, commands.WatchNextTeammate, height: Buttons.SecondaryButtonHeight);
        panel.Add(Dialogs.BuildAnswerButtons(
            nextButton.WithShortcut(Key.Space).WithKeyCap(UiText.SpaceKey),
            Buttons.BuildSecondaryButton(UiText.Leave, WindowManager.ShowWindowConfirmQuitGame)).Width(390));
        return new() { Node = panel, VehicleLabel = vehicleLabel };
    }
}
