namespace Fenwaith.Net;

/// <summary>
/// Template of a notification that the game or the server writes into a player's inbox. These texts are always sent exactly like this,
/// whatever the players' languages, so that receivers recognize them.
/// </summary>
/// <param name="Code">One of <see cref="NoteCodes"/>.</param>
/// <param name="Pattern">The text as it is sent, with a placeholder for a name.</param>
public sealed record NoteTemplate(string Code, string Pattern)
{
    private const string Placeholder = "{0}";

    public static readonly NoteTemplate
        WantsToTalk = new(NoteCodes.PrivateInvitation, "User {0} invited you to private chat"),
        WantsPlatoon     = new(NoteCodes.PlatoonInvitation, "User {0} invited you to platoon chat"),
        ClanInvites        = new(NoteCodes.ClanInvitation, "Clan {0} has sent you the invitation to join"),
        Excluded         = new(NoteCodes.ClanExclusion, "You have been excluded from the Clan {0}"),
        ClanRefuses   = new(NoteCodes.ClanAnswer, "Clan {0} did not accept your request to join"),
        ClanAccepts   = new(NoteCodes.ClanAnswer, "Clan {0} accepted your request to join"),
        InvitationRefused    = new(NoteCodes.ClanAnswer, "Player {0} did not accept the invitation to join"),
        InvitationTaken    = new(NoteCodes.ClanAnswer, "Player {0} accepted the invitation to join"),
        LeftClan            = new(NoteCodes.ClanLeft, "Player {0} left the Brigade."),
        ClanIsGone         = new(NoteCodes.ClanLeft, "Your Brigade has been disbanded"),
        WantsToJoin           = new(NoteCodes.ClanRequest, "Player {0} wants to join the Clan"),
        WarOnOthers     = new(NoteCodes.WarDeclaration, "You declared war on  {0} and the battle is scheduled for "),
        WarOnUs   = new(NoteCodes.WarDeclaration, "Clan {0} declared war on you and the battle is scheduled for ");

    private static readonly ImmutableArray<NoteTemplate> _all =
    [
        WantsToTalk, WantsPlatoon,
        ClanInvites, Excluded, ClanRefuses, ClanAccepts,
        InvitationRefused, InvitationTaken, LeftClan, ClanIsGone, WantsToJoin,
        WarOnOthers, WarOnUs,
    ];

    /// <summary>Whether the name in the text is the sender's rather than a clan's.</summary>
    public bool NamesSender =>
        Pattern.StartsWith("User ", StringComparison.Ordinal) || Pattern.StartsWith("Player ", StringComparison.Ordinal);

    public string Format(string name) => Pattern.Replace(Placeholder, name, StringComparison.Ordinal);

    /// <returns>The name in a text of this template; null for any other text.</returns>
    public string? FindName(string text)
    {
        var (before, behind) = Pattern.Split(Placeholder) is [var start, var end] ? (start, end.TrimEnd()) : (Pattern, "");
        text = text.TrimEnd();
        if (text.Length < before.Length + behind.Length) return null;
        var fits = text.StartsWith(before, StringComparison.Ordinal) && text.EndsWith(behind, StringComparison.Ordinal);
        return fits ? text[before.Length..^behind.Length].Trim() : null;
    }

    /// <returns>The name in a text that clients write under this code; null when a player has typed the text.</returns>
    public static string? FindName(string code, string text)
    {
        foreach (var form in _all)
            if (form.Code == code && form.FindName(text) is { } name) return name;
        return null;
    }
}
