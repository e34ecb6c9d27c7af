namespace Fenwaith.Game;

/// <summary>The player's place among all, or his clan's among clans, and how it has changed since he last looked.</summary>
public sealed class LeaderBoardController
{
    public bool IsOfClan { get; init; }
    public required Label MyOrder { get; init; }
    public required Label PlusText { get; init; }
    public required Node ArrowUp { get; init; }
    public required Node ArrowDown { get; init; }

    /// <summary>The last change, and where it has led to: another player or another clan stands elsewhere.</summary>
    private (int Place, int Gain) _change;

    /// <summary>What the profile holds before there is any place.</summary>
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

    /// <param name="text">The server's answer: the new place.</param>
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
