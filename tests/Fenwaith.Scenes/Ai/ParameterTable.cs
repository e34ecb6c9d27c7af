using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows the bots' parameters for the current league. They can be changed with keys during the battle.</summary>
internal sealed class ParameterTable : Component
{
    private const float ChangePerKeyPress = 0.1f, StepSeconds = 1;

    private const string HelpText = """
        Up, Down: choose a value. Left, Right: change it.
        Space: stop and go on. Enter: play one more second.
        G: all go home to guard it, or to attack from there. W: each side goes with its first one.

        Lines: white is a bot's way, red leads to the enemy whom it sees, bright when it fires, and the short one is its turret.
        Squares: flags or bases.
        """;

    private readonly Label _nameColumn = CreateColumn(Alignment.Start), _valueColumn = CreateColumn(Alignment.End);
    private int _selectedIndex;
    private double _pauseTime = double.PositiveInfinity;

    public static Node Build()
    {
        var table = new ParameterTable();
        var helpLabel = new Label { Text = HelpText, FontSize = 20, Alignment = Alignment.Start, Fit = TextFit.Wrap, ParagraphGap = 8 };
        return new Node("Parameters", position: new(450, 0, 0), size: new(660, 880))
        {
            new RoundedPanel { Color = 0x101620 },
            table,
            new Node("Names", position: new(-60, 200, 0), size: new(460, 400)) { table._nameColumn },
            new Node("Values", position: new(230, 200, 0), size: new(120, 400)) { table._valueColumn },
            new Node("Help", position: new(0, -220, 0), size: new(580, 340)) { helpLabel },
        };
    }

    public override void OnFrame()
    {
        var parameters = ExpertSystem.parameters;
        var league = (int)(AIManager.Instance?.League ?? default);
        if (Controls.WentDown(Key.Up)) _selectedIndex = (_selectedIndex + parameters.Length - 1) % parameters.Length;
        if (Controls.WentDown(Key.Down)) _selectedIndex = (_selectedIndex + 1) % parameters.Length;
        if (Controls.WentDown(Key.Right)) parameters[_selectedIndex].LeagueValues[league] *= 1 + ChangePerKeyPress;
        if (Controls.WentDown(Key.Left)) parameters[_selectedIndex].LeagueValues[league] /= 1 + ChangePerKeyPress;
        var names = parameters.Select((parameter, i) => (i == _selectedIndex ? "> " : "") + parameter.Type);
        var values = parameters.Select(parameter => parameter.LeagueValues[league].ToString("0.00", CultureInfo.InvariantCulture));
        _nameColumn.Text = $"League: {(BotLeague)league}\n{string.Join('\n', names)}";
        _valueColumn.Text = $"\n{string.Join('\n', values)}";
        if (Controls.WentDown(Key.G)) ForEachBot(AIManager.AssignNewGoal);
        if (Controls.WentDown(Key.W)) ForEachBot(AssignEscort);
        TogglePause();
    }

    internal static void AssignEscort(AIController bot)
    {
        var leader = AIManager.Instance!.Vehicles.Find(other => !other.IsDestroyed && !bot.IsEnemy(other));
        bot.SetGoal(leader == bot.Vehicle ? null : new AIGoal_Wingman(leader));
    }

    internal static void ForEachBot(Action<AIController> action)
    {
        foreach (var vehicle in AIManager.Instance?.Vehicles ?? [])
            if (vehicle is { IsDestroyed: false, aiController: { } bot }) action(bot);
    }

    private void TogglePause()
    {
        if (Controls.WentDown(Key.Space)) (Clock.Scale, _pauseTime) = (1 - Clock.Scale, double.PositiveInfinity);
        if (Controls.WentDown(Key.Enter)) (Clock.Scale, _pauseTime) = (1, Clock.Now + StepSeconds);
        if (Clock.Now >= _pauseTime) (Clock.Scale, _pauseTime) = (0, double.PositiveInfinity);
    }

    private static Label CreateColumn(Alignment alignment) =>
        new() { FontSize = 24, Alignment = alignment, HasFixedWidthDigits = true, ParagraphGap = 6 };
}
