/*
 * Writes a rocket count to a label, and sets the colours of label and icon from IsEmpty, which
 * follows from the last count passed to Show.
 */
namespace Fenwaith.Game;

/// <summary>Shows how many rockets the player's vehicle has left.</summary>
public sealed class RocketCounter
{
    private const float EmptyIconOpacity = 0.35f;

    public required Label Label { get; init; }
    public required Icon Icon { get; init; }
    public required Color NormalColor { get; init; }
    public required Color EmptyColor { get; init; }
    public int Count { get; private set; }
    public bool IsEmpty => Count < 1;

    public void Show(int count)
    {
        Count = count;
        Label.Node.IsOn = true;
        // A negative count is written as 0, but Count keeps it: after Show(-1) IsEmpty is still
        // true.
        Label.Text = StringCache.Instance.GetInt(Math.Max(count, 0));
        Label.Color = IsEmpty ? EmptyColor : NormalColor;
        Icon.Color = Icon.Color with { A = IsEmpty ? EmptyIconOpacity : 1 };
    }
}
