namespace Fenwaith.Game;

/// <summary>The player's place in the ranking, or their clan's, and how it has changed since they last looked.</summary>
public sealed class LeaderBoardController
{
    public bool IsOfClan { get; init; }
    public required Label MyOrder { get; init; }
    public required Label PlusText { get; init; }
    public required Node ArrowUp { get; init; }
    public required Node ArrowDown { get; init; }

    /// <summary>
    /// The last change and the place that it led to. If the current place is another one, the change belonged to another player or clan and
    /// isn't shown.
    /// </summary>
    private (int Place, int Gain) _change;

    /// <summary>Value in the profile while there is no place yet.</summary>
    private int NoPlace => IsOfClan ? 0 : int.MaxValue;

    private int Place
    {
        get => IsOfClan ? UserSettings.Instance.LastOrderInBrigadeLeaderBoard : UserSettings.Instance.LastOrderInLeaderBoard;
        set
        {
            if (IsOfClan) UserSettings.Instance.LastOrderInBrigadeLeaderBoard = value;
            else UserSettings.Instance.LastOrderInLeaderBoard = value;
        }
    }

    /// <param name="text">The server's reply, which is the new place.</param>
    public void SetArrows(string text)
    {
        if (!int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var place)) return;
        _change = (place, Place == NoPlace ? 0 : Place - place);
        Place = place;
        Show();
    }

    public void Show()
    {
        MyOrder.Text = Place == NoPlace ? "\u2013" : NumberFormatter.Grouped(Place);
        var gain = Place == _change.Place ? _change.Gain : 0;
        ArrowUp.IsOn = gain > 0;
        ArrowDown.IsOn = gain < 0;
        PlusText.Node.IsOn = gain > 0;
        PlusText.Text = "+ " + NumberFormatter.Grouped(gain);
    }
}
