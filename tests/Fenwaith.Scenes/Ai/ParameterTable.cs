using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>The values of bots in each league, which the keys change while they fight.</summary>
internal sealed class ParameterTable : Component
{
    private const float Step = 0.1f, Second = 1;

    private readonly Label _names = Column(-1), _values = Column(1);
    private int _chosen;
    private double _stopsAt = double.PositiveInfinity;

    public static Node Build()
    {
        var table = new ParameterTable();
        return new Node("Parameters", at: new(490, 290, 0), size: new(760, 420))
        {
            new Plate { Color = 0x101620 }, table,
            new Node("Names", at: new(-110, 0, 0), size: new(480, 380)) { table._names }, new Node("Values", at: new(250, 0, 0), size: new(180, 380)) { table._values },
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
        _names.Text = $"League: {(BotLeague)league}\n{string.Join('\n', all.Select((row, i) => (i == _chosen ? "> " : "") + row.Type))}";
        _values.Text = $"\n{string.Join('\n', all.Select(row => row.Values[league].ToString("0.00", CultureInfo.InvariantCulture)))}";
        GoOnOrStop();
    }

    private void GoOnOrStop()
    {
        if (Controls.WentDown(Key.Space)) (Clock.Scale, _stopsAt) = (1 - Clock.Scale, double.PositiveInfinity);
        if (Controls.WentDown(Key.Enter)) (Clock.Scale, _stopsAt) = (1, Clock.Now + Second);
        if (Clock.Now >= _stopsAt) (Clock.Scale, _stopsAt) = (0, double.PositiveInfinity);
    }

    private static Label Column(int side) => new() { FontSize = 24, Side = side, HasEvenDigits = true, ParagraphGap = 6 };
}
