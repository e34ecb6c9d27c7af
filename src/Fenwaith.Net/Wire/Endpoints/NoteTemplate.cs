namespace Fenwaith.Net;

/// <summary>A notification with a fixed text, whatever the players' languages, so that receivers recognize it.</summary>
/// <param name="Pattern">The text as it is sent, with a placeholder for a name.</param>
public sealed record NoteTemplate(string Code, string Pattern)
{
    private const string Placeholder = "{0}";

    public static readonly NoteTemplate
        PrivateChatInvitation = new(NoteCodes.PrivateInvitation, "User {0} invited you to private chat"),
        PlatoonInvitation     = new(NoteCodes.PlatoonInvitation, "User {0} invited you to platoon chat"),
        ClanInvitation        = new(NoteCodes.ClanInvitation, "Clan {0} has sent you the invitation to join"),
        ClanExclusion         = new(NoteCodes.ClanExclusion, "You have been excluded from the Clan {0}"),
        JoinRequestRejected   = new(NoteCodes.ClanReply, "Clan {0} did not accept your request to join"),
        JoinRequestAccepted   = new(NoteCodes.ClanReply, "Clan {0} accepted your request to join"),
        InvitationRejected    = new(NoteCodes.ClanReply, "Player {0} did not accept the invitation to join"),
        InvitationAccepted    = new(NoteCodes.ClanReply, "Player {0} accepted the invitation to join"),
        MemberLeft            = new(NoteCodes.ClanLeft, "Player {0} left the Brigade."),
        ClanDisbanded         = new(NoteCodes.ClanLeft, "Your Brigade has been disbanded"),
        JoinRequest           = new(NoteCodes.ClanRequest, "Player {0} wants to join the Clan"),
        OwnWarDeclaration     = new(NoteCodes.WarDeclaration, "You declared war on  {0} and the battle is scheduled for "),
        EnemyWarDeclaration   = new(NoteCodes.WarDeclaration, "Clan {0} declared war on you and the battle is scheduled for ");

    private static readonly ImmutableArray<NoteTemplate> _templates =
    [
        PrivateChatInvitation, PlatoonInvitation,
        ClanInvitation, ClanExclusion, JoinRequestRejected, JoinRequestAccepted,
        InvitationRejected, InvitationAccepted, MemberLeft, ClanDisbanded, JoinRequest,
        OwnWarDeclaration, EnemyWarDeclaration,
    ];

    /// <summary>Whether the name in the text is the sender's rather than a clan's.</summary>
    public bool ContainsSenderName =>
        Pattern.StartsWith("User ", StringComparison.Ordinal) || Pattern.StartsWith("Player ", StringComparison.Ordinal);

    public string Format(string name) => Pattern.Replace(Placeholder, name, StringComparison.Ordinal);

    /// <returns>The name in a notification that matches this template; null if the text doesn't match.</returns>
    public string? FindName(string text)
    {
        var (prefix, suffix) = Pattern.Split(Placeholder) is [var start, var end] ? (start, end.TrimEnd()) : (Pattern, "");
        text = text.TrimEnd();
        if (text.Length < prefix.Length + suffix.Length) return null;
        var isMatch = text.StartsWith(prefix, StringComparison.Ordinal) && text.EndsWith(suffix, StringComparison.Ordinal);
        return isMatch ? text[prefix.Length..^suffix.Length].Trim() : null;
    }

    /// <returns>The name in a standard notification with this code; null if a player has typed the text.</returns>
    public static string? FindName(string code, string text)
    {
        foreach (var template in _templates)
            if (template.Code == code && template.FindName(text) is { } name) return name;
        return null;
    }
}
