namespace Fenwaith.Content;

/// <summary>Finds players by a part of their name. A notice says why there are no results.</summary>
internal sealed class PlayerSearch(Contacts contacts, NoticeBoard notices)
{
    private const int MinNameLength = 3;

    private readonly TextEntry _nameEntry = new() { MaxLength = TextRules.MaxNickLength };

    /// <summary>Called when there are new results.</summary>
    public required Action Found { get; init; }

    public IReadOnlyList<string> Results { get; private set; } = [];

    public Node BuildField() => TextFields.BuildFieldWithButton(_nameEntry, UiText.FindPlayer, IconSet.Search, Search);

    private void Search()
    {
        var name = _nameEntry.Text.Trim();
        if (name.Length < MinNameLength) notices.InOpenTab.ShowRefusal(UiText.NameTooShort);
        else contacts.FindPlayers(name, ShowResults);
    }

    private void ShowResults(IReadOnlyList<string> nicks)
    {
        Results = nicks;
        if (nicks.Count == 0) notices.InOpenTab.ShowRefusal(UiText.PlayerNotFound);
        else Found();
    }
}
