using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows the bots of a battle on the map, with lines for their paths, view directions and visible enemies.</summary>
internal sealed class BotIntentionsMap : Component
{
    private const float MapSize = 880, VehicleDotSize = 14, PortalSize = 18, ViewLineMetres = 25;

    private static readonly Color _teamAColor = 0x59B7FF, _teamBColor = 0xFF8A5C, _pathColor = 0xFFFFFF, _enemyLineColor = 0xFF2D2D;

    private readonly List<Node> _lines = [];
    private readonly Dictionary<VehicleController, (RoundedPanel Dot, Label Label)> _markers = [];
    private readonly Dictionary<CtfPortal, Node> _portals = [];
    private int _lineCount;

    public static Node Build(MapDesign map) => new("Map", position: new(-350, 0, 0), size: new(MapSize, MapSize))
    {
        new Image { Picture = map.MinimapImage, Color = 0x9AA0A8 },
        new BotIntentionsMap(),
    };

    public override void OnLateFrame()
    {
        _lineCount = 0;
        foreach (var portal in CtfManager.Instance?.Portals ?? []) ShowPortal(portal);
        foreach (var vehicle in AIManager.Instance?.Vehicles ?? []) ShowVehicle(vehicle);
        for (var i = _lineCount; i < _lines.Count; i++) _lines[i].IsOn = false;
    }

    /// <summary>Shows a flag or base as a square.</summary>
    private void ShowPortal(CtfPortal portal)
    {
        if (!_portals.TryGetValue(portal, out var marker))
        {
            var square = new RoundedPanel { Radius = 2, Color = portal.IsTeamA ? _teamAColor : _teamBColor };
            _portals[portal] = marker = new("Portal", size: new(PortalSize, PortalSize)) { square };
            Node.Add(marker);
        }
        marker.LocalPosition = new(ToMapPosition(portal.CurrentPosition), 0);
    }

    private void ShowVehicle(VehicleController vehicle)
    {
        if (!_markers.TryGetValue(vehicle, out var marker)) _markers[vehicle] = marker = CreateMarker(vehicle);
        var mapPosition = ToMapPosition(vehicle.Node.Position);
        marker.Dot.Node.LocalPosition = new(mapPosition, 0);
        if (vehicle.IsDestroyed)
        {
            marker.Dot.Color = Color.Black;
            marker.Label.Text = "";
            return;
        }
        if (vehicle.aiController is not { VehicleControls: { } driver } bot) return;
        marker.Label.Text = DescribeBot(vehicle, bot);
        if (!driver.Stop) DrawPath(mapPosition, driver);
        var viewDirection = bot.AimPoint - vehicle.Node.Position;
        var viewEnd = vehicle.Node.Position + Vector3.Normalize(viewDirection) * Math.Min(viewDirection.Length(), ViewLineMetres);
        DrawLine(mapPosition, ToMapPosition(viewEnd), marker.Dot.Color, 4);
        if (bot.Vision.Target is not { } enemy) return;
        var isFiring = bot.Commands.Find<AICommand_FireAt>() != null;
        DrawLine(mapPosition, ToMapPosition(enemy.Node.Position), _enemyLineColor.Fade(isFiring ? 0.9f : 0.4f), 2);
    }

    /// <summary>Describes the bot's condition and intentions.</summary>
    private static string DescribeBot(VehicleController vehicle, AIController bot)
    {
        var text = $"{vehicle.Node.Name[7..]} {vehicle.CurrentHP * 100 / vehicle.MaxHP}%";
        if (bot.Mission.Objective != BotObjective.None) text += $", {bot.Mission.Objective}";
        if (bot.goal != null) text += $", goal:{bot.goal.GetType().Name[nameof(AIGoal).Length..].Replace('_', ' ')}";
        return $"{text}\n{string.Join(' ', bot.LastRule?.Actions ?? [])}";
    }

    private void DrawPath(Vector2 start, AITracksController driver)
    {
        for (var i = 1; i < driver.Path.Points.Count; i++)
        {
            var end = ToMapPosition(driver.Path.Points[i]);
            DrawLine(start, end, _pathColor.Fade(0.6f), 2);
            start = end;
        }
    }

    private (RoundedPanel, Label) CreateMarker(VehicleController vehicle)
    {
        const float width = 280;
        // The labels of opposing teams are on opposite sides of the vehicles, so that they overlap less.
        var (color, side) = vehicle.isTeamA ? (_teamAColor, 1) : (_teamBColor, -1);
        var alignment = vehicle.isTeamA ? Alignment.Start : Alignment.End;
        var dot = new RoundedPanel { Radius = VehicleDotSize / 2, Color = color };
        var label = new Label { FontSize = 14, Alignment = alignment, HasOutline = true };
        Node.Add(new Node("Bot", size: new(VehicleDotSize, VehicleDotSize))
        {
            dot,
            new Node("Words", position: new(side * (width / 2 + VehicleDotSize), 0, 0), size: new(width, 40)) { label },
        });
        return (dot, label);
    }

    private void DrawLine(Vector2 start, Vector2 end, Color color, float width)
    {
        if (_lineCount == _lines.Count)
        {
            _lines.Add(new("Line") { new RoundedPanel { Radius = 0 } });
            Node.Add(_lines[^1]);
        }
        var line = _lines[_lineCount++];
        var direction = end - start;
        line.IsOn = true;
        line.LocalPosition = new((start + end) / 2, 0);
        line.Area.Size = new(direction.Length(), width);
        line.LocalAngles = new(0, 0, float.RadiansToDegrees(MathF.Atan2(direction.Y, direction.X)));
        line.Get<RoundedPanel>()!.Color = color;
    }

    private static Vector2 ToMapPosition(Vector3 position) =>
        (new Vector2(position.X, position.Z) / Ground.Size - new Vector2(0.5f)) * MapSize;
}
