using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows the bots of a battle on the map, with lines for their paths, view directions and visible enemies.</summary>
internal sealed class BotIntentionsMap : Component
{
    private const float Size = 880, Dot = 14, Portal = 18, LookMetres = 25;

    private static readonly Color _sideA = 0x59B7FF, _sideB = 0xFF8A5C, _way = 0xFFFFFF, _sight = 0xFF2D2D;

    private readonly List<Node> _lines = [];
    private readonly Dictionary<VehicleController, (RoundBox Dot, Label Words)> _signs = [];
    private readonly Dictionary<CtfPortal, Node> _portals = [];
    private int _lineCount;

    public static Node Build(MapDesign land) => new("Map", at: new(-350, 0, 0), size: new(Size, Size))
    {
        new Image { Picture = land.Minimap, Color = 0x9AA0A8 },
        new BotIntentionsMap(),
    };

    public override void LateFrame()
    {
        _lineCount = 0;
        foreach (var portal in CtfManager.Instance?.Portals ?? []) ShowPortal(portal);
        foreach (var vehicle in AIManager.Instance?.Vehicles ?? []) ShowVehicle(vehicle);
        for (var i = _lineCount; i < _lines.Count; i++) _lines[i].IsOn = false;
    }

    /// <summary>Shows a flag or base as a square.</summary>
    private void ShowPortal(CtfPortal portal)
    {
        if (!_portals.TryGetValue(portal, out var sign))
        {
            var plate = new RoundBox { Radius = 2, Color = portal.IsTeamA ? _sideA : _sideB };
            _portals[portal] = sign = new("Portal", size: new(Portal, Portal)) { plate };
            Node.Add(sign);
        }
        sign.LocalPosition = new(ToMapPosition(portal.CurrentPosition), 0);
    }

    private void ShowVehicle(VehicleController vehicle)
    {
        if (!_signs.TryGetValue(vehicle, out var sign)) _signs[vehicle] = sign = MakeSign(vehicle);
        var place = ToMapPosition(vehicle.Node.Position);
        sign.Dot.Node.LocalPosition = new(place, 0);
        if (vehicle.IsDestroyed)
        {
            sign.Dot.Color = Color.Black;
            sign.Words.Text = "";
            return;
        }
        if (vehicle.aiController is not { trackController: { } driver } bot) return;
        sign.Words.Text = Describe(vehicle, bot);
        if (!driver.Stop) DrawPath(place, driver);
        var look = bot.lookAtPosition - vehicle.Node.Position;
        var end = vehicle.Node.Position + Vector3.Normalize(look) * Math.Min(look.Length(), LookMetres);
        Line(place, ToMapPosition(end), sign.Dot.Color, 4);
        if (bot.VisibleTank is not { } enemy) return;
        var isFiring = bot.GetActiveCommand<AICommand_FireAt>() != null;
        Line(place, ToMapPosition(enemy.Node.Position), _sight.Fade(isFiring ? 0.9f : 0.4f), 2);
    }

    /// <summary>Describes the bot's condition and intentions.</summary>
    private static string Describe(VehicleController vehicle, AIController bot)
    {
        var text = $"{vehicle.Node.Name[7..]} {vehicle.CurrentHP * 100 / vehicle.MaxHP}%";
        if (bot.Errand != Errand.None) text += $", {bot.Errand}";
        if (bot.goal != null) text += $", goal:{bot.goal.GetType().Name[nameof(AIGoal).Length..].Replace('_', ' ')}";
        return $"{text}\n{string.Join(' ', bot.LastRule?.Actions ?? [])}";
    }

    private void DrawPath(Vector2 from, AITracksController driver)
    {
        for (var i = 1; i < driver.path.Count; i++)
        {
            var to = ToMapPosition(driver.path[i]);
            Line(from, to, _way.Fade(0.6f), 2);
            from = to;
        }
    }

    private (RoundBox, Label) MakeSign(VehicleController vehicle)
    {
        const float width = 280;
        // Texts of opponents are on opposite sides, so that they overlap less.
        var (color, side) = vehicle.isTeamA ? (_sideA, 1) : (_sideB, -1);
        var dot = new RoundBox { Radius = Dot / 2, Color = color };
        var words = new Label { FontSize = 14, Alignment = -side, HasOutline = true };
        Node.Add(new Node("Bot", size: new(Dot, Dot))
        {
            dot,
            new Node("Words", at: new(side * (width / 2 + Dot), 0, 0), size: new(width, 40)) { words },
        });
        return (dot, words);
    }

    private void Line(Vector2 from, Vector2 to, Color color, float width)
    {
        if (_lineCount == _lines.Count)
        {
            _lines.Add(new("Line") { new RoundBox { Radius = 0 } });
            Node.Add(_lines[^1]);
        }
        var line = _lines[_lineCount++];
        var way = to - from;
        line.IsOn = true;
        line.LocalPosition = new((from + to) / 2, 0);
        line.Area.Size = new(way.Length(), width);
        line.LocalAngles = new(0, 0, float.RadiansToDegrees(MathF.Atan2(way.Y, way.X)));
        line.Get<RoundBox>()!.Color = color;
    }

    private static Vector2 ToMapPosition(Vector3 place) =>
        (new Vector2(place.X, place.Z) / Ground.Size - new Vector2(0.5f)) * Size;
}
