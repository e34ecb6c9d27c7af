using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows the bots' parameters for the current league. They can be changed with keys during the battle.</summary>
internal sealed class ParameterTable : Component
{
    private const float Step = 0.1f, Second = 1;

    private const string Help = """
        Up, Down: choose a value. Left, Right: change it.
        Space: stop and go on. Enter: play one more second.
        G: all go home to guard it, or to attack from there. W: each side goes with its first one.

        Lines: white is a bot's way, red leads to the enemy whom it sees, bright when it fires, and the short one is its turret.
        Squares: flags or bases.
        """;

    private readonly Label _names = Column(-1), _values = Column(1);
    private int _chosen;
    private double _stopsAt = double.PositiveInfinity;

    public static Node Build()
    {
        var table = new ParameterTable();
        var help = new Label { Text = Help, FontSize = 20, Alignment = -1, Fit = TextFit.Wrap, ParagraphGap = 8 };
        return new Node("Parameters", at: new(450, 0, 0), size: new(660, 880))
        {
            new RoundBox { Color = 0x101620 },
            table,
            new Node("Names", at: new(-60, 200, 0), size: new(460, 400)) { table._names },
            new Node("Values", at: new(230, 200, 0), size: new(120, 400)) { table._values },
            new Node("Help", at: new(0, -220, 0), size: new(580, 340)) { help },
        };
    }

    public override void Frame()
    {
        var all = ExpertSystem.parameters;
        var league = (int)(AIManager.Instance?.League ?? default);
        if (Controls.WentDown(Key.Up)) _chosen = (_chosen + all.Length - 1) % all.Length;
        if (Controls.WentDown(Key.Down)) _chosen = (_chosen + 1) % all.Length;
        if (Controls.WentDown(Key.Right)) all[_chosen].Values[league] *= 1 + Step;
        if (Controls.WentDown(Key.Left)) all[_chosen].Values[league] /= 1 + Step;
        var names = all.Select((row, i) => (i == _chosen ? "> " : "") + row.Type);
        var values = all.Select(row => row.Values[league].ToString("0.00", CultureInfo.InvariantCulture));
        _names.Text = $"League: {(BotLeague)league}\n{string.Join('\n', names)}";
        _values.Text = $"\n{string.Join('\n', values)}";
        if (Controls.WentDown(Key.G)) ForEachBot(AIManager.AssignNewGoal);
        if (Controls.WentDown(Key.W)) ForEachBot(AssignEscort);
        TogglePause();
    }

    internal static void AssignEscort(AIController bot)
    {
        var first = AIManager.Instance!.Vehicles.Find(other => !other.IsDestroyed && !bot.IsEnemy(other));
        bot.SetGoal(first == bot.tankController ? null : new AIGoal_Wingman(first));
    }

    internal static void ForEachBot(Action<AIController> give)
    {
        foreach (var vehicle in AIManager.Instance?.Vehicles ?? [])
            if (vehicle is { IsDestroyed: false, aiController: { } bot }) give(bot);
    }

    private void TogglePause()
    {
        if (Controls.WentDown(Key.Space)) (Clock.Scale, _stopsAt) = (1 - Clock.Scale, double.PositiveInfinity);
        if (Controls.WentDown(Key.Enter)) (Clock.Scale, _stopsAt) = (1, Clock.Now + Second);
        if (Clock.Now >= _stopsAt) (Clock.Scale, _stopsAt) = (0, double.PositiveInfinity);
    }

    private static Label Column(int side) =>
        new() { FontSize = 24, Alignment = side, HasFixedWidthDigits = true, ParagraphGap = 6 };
}
