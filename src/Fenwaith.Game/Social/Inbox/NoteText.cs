namespace Fenwaith.Game;

/// <summary>Text of a notification that the game itself sends to a player's inbox. Each player reads it in their own language.</summary>
/// <param name="Form">Template for the text that is sent to the server. It is the same in all languages.</param>
/// <param name="LocalizedText">Text that the player sees. {0} stands for a name, {1} for the start time of a clan war.</param>
public sealed record NoteText(NoteTemplate Form, Phrase LocalizedText)
{
    public static readonly NoteText
        PrivateChatInvitation = new(NoteTemplate.PrivateChatInvitation, new("{0} wants to chat with you.", "{0} зовёт вас в личный чат.")),
        PlatoonInvitation = new(NoteTemplate.PlatoonInvitation, new("{0} has invited you to a platoon.", "{0} зовёт вас во взвод.")),
        ClanInvitation = new(NoteTemplate.ClanInvitation, new("The clan {0} has invited you to join.", "Клан {0} приглашает вас.")),
        ClanExclusion = new(NoteTemplate.ClanExclusion, new("You have been removed from the clan {0}.", "Вас исключили из клана {0}.")),
        JoinRequestRejected = new(NoteTemplate.JoinRequestRejected, new("The clan {0} has declined your request.", "Клан {0} вам отказал.")),
        JoinRequestAccepted = new(NoteTemplate.JoinRequestAccepted, new("The clan {0} has accepted you.", "Клан {0} принял вас.")),
        InvitationRejected = new(NoteTemplate.InvitationRejected, new("{0} has declined your invitation.", "{0} отклоняет приглашение в клан.")),
        InvitationAccepted = new(NoteTemplate.InvitationAccepted, new("{0} has joined your clan.", "{0} теперь в вашем клане.")),
        MemberLeft = new(NoteTemplate.MemberLeft, new("{0} has left your clan.", "{0} больше не в вашем клане.")),
        ClanDisbanded = new(NoteTemplate.ClanDisbanded, new("Your clan was disbanded.", "Ваш клан распущен.")),
        JoinRequest = new(NoteTemplate.JoinRequest, new("{0} wants to join your clan.", "{0} просится в ваш клан.")),
        OwnWarDeclaration = new(NoteTemplate.OwnWarDeclaration, new("Your clan has declared war on {0}. Battle starts: {1}", "Ваш клан объявил войну клану {0}. Начало боя: {1}")),
        EnemyWarDeclaration = new(NoteTemplate.EnemyWarDeclaration, new("The clan {0} has declared war on yours. Battle starts: {1}", "Клан {0} объявил вам войну. Начало боя: {1}"));

    private static readonly ImmutableArray<NoteText> _texts =
    [
        PrivateChatInvitation, PlatoonInvitation,
        ClanInvitation, ClanExclusion, JoinRequestRejected, JoinRequestAccepted,
        InvitationRejected, InvitationAccepted, MemberLeft, ClanDisbanded, JoinRequest,
        OwnWarDeclaration, EnemyWarDeclaration,
    ];

    public string Code => Form.Code;

    public string FormatText(string name) => Form.Format(name);
    public string? FindName(string text) => Form.FindName(text);

    /// <summary>Translates a notification into the player's language. Text that another player has typed is returned unchanged.</summary>
    /// <param name="senderNick">The sender's current nickname.</param>
    /// <param name="warTime">Start time of the clan war that the notification is about.</param>
    public static string Read(string code, string text, string senderNick, string warTime)
    {
        foreach (var noteText in _texts)
            if (noteText.Code == code && noteText.FindName(text) is { } name)
                return noteText.LocalizedText.Format(noteText.Form.ContainsSenderName ? senderNick : name, warTime);
        return text;
    }
}
