namespace Fenwaith.Game;

/// <summary>Shows one stat of an item: its current value, its value after the next level, and its value at the end of the stage.</summary>
public sealed class UpgradeDescription : Component
{
    public required Label StatName { get; init; }
    public required Label BaseValue { get; init; }
    public required Label PlusValue { get; init; }
    public required Node Arrow { get; init; }
    public required Label MaxValue { get; init; }

    /// <summary>Shows the value at the end of the stage, with an arrow in front.</summary>
    public required Node StageEndValue { get; init; }
    public required RoundBox ActualProgressBar { get; init; }
    public required RoundBox nextProgressBar { get; init; }

    /// <param name="next">The value after the next level. Empty if the next level doesn't change it.</param>
    /// <param name="last">The value at the end of the stage. Empty if the stage ends with the next level.</param>
    public void Show(
        string name, string now, string next, float share, float nextShare, string last = "")
    {
        var hasNext = next != "" && next != now;
        StatName.Text = name;
        BaseValue.Text = now;
        PlusValue.Text = hasNext ? next : "";
        Arrow.IsOn = PlusValue.Node.IsOn = hasNext;
        MaxValue.Text = last;
        StageEndValue.IsOn = last != "" && last != (hasNext ? next : now);
        ActualProgressBar.Fill = share;
        nextProgressBar.Fill = hasNext ? nextShare : 0;
    }
}
