namespace Fenwaith.Game;

/// <summary>One value of what is upgraded: now, and after the next level.</summary>
public sealed class UpgradeDescription : Component
{
    public required Label StatName { get; init; }
    public required Label BaseValue { get; init; }
    public required Label PlusValue { get; init; }
    public required Node Arrow { get; init; }
    public required Plate ActualProgressBar { get; init; }
    public required Plate nextProgressBar { get; init; }

    /// <param name="next">Empty when nothing changes.</param>
    public void Show(string name, string now, string next, float share, float nextShare)
    {
        var hasNext = next != "" && next != now;
        StatName.Text = name;
        BaseValue.Text = now;
        PlusValue.Text = hasNext ? next : "";
        Arrow.IsOn = PlusValue.Node.IsOn = hasNext;
        ActualProgressBar.Fill = share;
        nextProgressBar.Fill = hasNext ? nextShare : 0;
    }
}
