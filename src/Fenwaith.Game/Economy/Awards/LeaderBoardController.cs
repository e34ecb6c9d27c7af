namespace Fenwaith.Game;

/// <summary>The player's place among all, and how it has changed since he last looked.</summary>
public sealed class LeaderBoardController
{
    /// <summary>What the profile holds before there is any place.</summary>
    private const int NoPlace = int.MaxValue;

    public required Label MyOrder { get; init; }
    public required Label PlusText { get; init; }
    public required Node ArrowUp { get; init; }
    public required Node ArrowDown { get; init; }

    private int _gain;

    /// <param name="text">The server's answer: the new place.</param>
    public void SetArrows(string text)
    {
        if (!int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var place)) return;
        var last = UserSettings.Instance.LastOrderInLeaderBoard;
        _gain = last == NoPlace ? 0 : last - place;
        UserSettings.Instance.LastOrderInLeaderBoard = place;
        Show();
    }

    public void Show()
    {
        var place = UserSettings.Instance.LastOrderInLeaderBoard;
        MyOrder.Text = place == NoPlace ? "\u2013" : NumberFormatter.Grouped(place);
        (ArrowUp.IsOn, ArrowDown.IsOn, PlusText.Node.IsOn) = (_gain > 0, _gain < 0, _gain > 0);
        PlusText.Text = NumberFormatter.Grouped(_gain);
    }
}
