namespace Fenwaith.Content;

/// <summary>Everything on the screen of a battle. The centre stays free for aiming.</summary>
public static class BattleScreen
{
    internal const float Margin = 25; // distance of the elements from the edges of the screen

    /// <summary>Offset of the elements in the lower left corner. It makes room for the joystick on touch screens.</summary>
    internal static Vector2 JoystickOffset => SystemUtils.IsMobilePlatform ? new(246, 133) : default;

    internal static readonly Color HudBackground = 0x0C142A;
    internal static readonly Color LabelBackground = 0x0C1220; // of the labels over vehicles and flags

    /// <param name="mapPositions">The positions on the map. They decide whether teams can capture flags or bases.</param>
    public static Node Build(Picture map, BattlePositions? mapPositions = null)
    {
        var minimap = Minimap.Create(map);
        var controls = BattleControls.Create(BattleChat.Create(minimap));
        return new("BattleScreen")
        {
            new ScreenLayer(),
            new PointerCapture { SpectatorPanel = controls.Spectator.Node },
            BoosterSlots.CreateIconList(),
            BuildElements(controls, minimap, mapPositions),
            Announcer.Build(controls.Chat.ChatBoard),
        };
    }

    private static Node BuildElements(GameHudController controls, HudMiniMap minimap, BattlePositions? mapPositions)
    {
        var dangerVignette = HitEffects.BuildDangerVignette(); // the status panel shows and hides it
        var manager = new GameGuiManager
        {
            ControlPanel = controls,
            LabelLayer = new Node("OtmLayer").Fill(),
            OwnVehiclePanel = StatusPanel.Create(dangerVignette, controls.Boosters.Node),
            Score = ScoreRow.Create(),
            WaitingPanel = WaitingScreen.Create(),
            Banners = Banners.Create(mapPositions),
            FlagMessages = FlagMessageView.Create(),
            BaseProgressBars = BaseProgress.CreateBars(),
            FrameRate = PerformanceLabels.CreateFrameRate(),
            PingIndicator = PerformanceLabels.BuildPing(),
            OwnHits = HitEffects.Create(),
        };
        // a double click shows the frame rate
        manager.Score.TeamIcons.Node.Add(new Button { Clicked = manager.FrameRate.OnClick });
        var objectiveMarkers = new Node("Marks").Fill(); // for flags and bases, drawn over the triangles of vehicles
        var screen = new Node("GameGui").Fill().WithChildren( // later elements are drawn over earlier ones
            controls.GunSights.SniperBorder,
            dangerVignette,
            manager.OwnHits.Flash.Node,
            BuildTopGradient(),
            manager.OwnHits.DamageIndicator.Node,
            manager.OwnHits.RicochetIndicator.Node,
            BuildSights(controls),
            manager.LabelLayer,
            objectiveMarkers,
            VehicleLabels.BuildHealthBar(),
            manager.Score.TeamIcons.Node,
            minimap.Node,
            controls.Chat.ChatBoard.Node,
            controls.Chat.Node,
            manager.OwnVehiclePanel.Node,
            controls.Node,
            manager.WaitingPanel.Node,
            manager.Banners.Start,
            manager.Banners.Draw,
            manager.Banners.Victory.Node,
            manager.Banners.Defeat.Node,
            manager.FlagMessages.Node,
            manager.BaseProgressBars.Large.Node,
            manager.BaseProgressBars.Small.Node,
            manager.PingIndicator,
            manager.FrameRate.Node);
        var hasObjectives = mapPositions is { Flags: not null } or { Bases: not null };
        if (hasObjectives) screen.Add(ObjectiveMarkers.Build(objectiveMarkers, minimap, hasFlags: mapPositions?.Flags != null));
        return screen.With(manager, manager.OwnHits, new BattleCommentary());
    }

    /// <summary>The crosshairs, and everything else that is shown around the point that the player aims at.</summary>
    private static Node BuildSights(GameHudController controls) => new Node("Sights").Fill().WithChildren(
        controls.AimMarkers.TargetRing.Node,
        controls.AimMarkers.LeadMarker.Node,
        controls.GunSights.NormalParent,
        controls.GunSights.SniperParent,
        controls.GunSights.Reticle.Node,
        controls.GunSights.HitMarker);

    /// <summary>Darkens the sky behind the elements at the top of the screen.</summary>
    private static Node BuildTopGradient()
    {
        var background = new RoundedPanel { Radius = 0, Color = HudBackground.Fade(0.42f), BottomColor = HudBackground.Fade(0) };
        return new Node("UpperShade", size: new(0, 90)) { background }.PinToEdge(isTop: true);
    }
}
