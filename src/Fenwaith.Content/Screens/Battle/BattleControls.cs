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
            WeaponButtons = WeaponControls.Create(commands),
            AimAssistButton = AimAssistButtons.Create(commands, chat.Notice),
            MenuButton = menuButton.Pin(PinPoint.TopRight, 29, BattleScreen.Margin),
            Touch = SystemUtils.IsMobilePlatform ? TouchControls.Create(commands, chat) : null,
            Chat = chat,
            Spectator = SpectatorControls.Create(commands),
            Boosters = CreateBoosterIcons(),
            GunSights = Crosshairs.CreateGunSights(commands),
            AimMarkers = TargetMarkers.Create(),
        };
        // Drawn in this order, so that buttons cover markers. The battle's screen adds the chat and most crosshairs.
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
}
