namespace Fenwaith.Game;

/// <summary>One stat of the item: its value now, after the next level, and at the end of the stage in view.</summary>
public sealed class UpgradeDescription : Component
{
    public required Label StatName { get; init; }
    public required Label BaseValue { get; init; }
    public required Label PlusValue { get; init; }
    public required Node Arrow { get; init; }
    public required Label MaxValue { get; init; }

    /// <summary>The value at the end of the stage, together with its arrow.</summary>
    public required Node StageEndValue { get; init; }
    public required RoundBox ActualProgressBar { get; init; }
    public required RoundBox nextProgressBar { get; init; }

    /// <param name="next">Empty if the next level doesn't change the value.</param>
    /// <param name="last">Empty if the stage ends with the next level.</param>
    public void Show(string name, string now, string next, float share, float nextShare, string last = "")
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
