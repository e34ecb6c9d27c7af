using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Text of a notification that the game itself sends to a player's inbox. Each player reads it in their own language.</summary>
/// <param name="Form">Template for the text that is sent to the server. It is the same in all languages.</param>
/// <param name="Shown">Text that the player sees. {0} stands for a name, {1} for the start time of a clan war.</param>
public sealed record NoteText(NoteTemplate Form, Phrase Shown)
{
    public static readonly NoteText
        WantsToTalk = new(NoteTemplate.WantsToTalk, new("{0} wants to talk to you.", "{0} хочет поговорить с вами.")),
        WantsPlatoon = new(NoteTemplate.WantsPlatoon, new("{0} wants to fight beside you in a platoon.", "{0} зовёт вас во взвод.")),
        ClanInvites = new(NoteTemplate.ClanInvites, new("The clan {0} invites you.", "Клан {0} приглашает вас.")),
        Excluded = new(NoteTemplate.Excluded, new("You are no longer in the clan {0}.", "Вы больше не в клане {0}.")),
        ClanRefuses = new(NoteTemplate.ClanRefuses, new("The clan {0} has declined your request.", "Клан {0} вам отказал.")),
        ClanAccepts = new(NoteTemplate.ClanAccepts, new("The clan {0} has accepted you.", "Клан {0} принял вас.")),
        InvitationRefused = new(NoteTemplate.InvitationRefused, new("{0} has declined your invitation.", "{0} отклоняет приглашение в клан.")),
        InvitationTaken = new(NoteTemplate.InvitationTaken, new("{0} has joined your clan.", "{0} теперь в вашем клане.")),
        LeftClan = new(NoteTemplate.LeftClan, new("{0} has left your clan.", "{0} больше не в вашем клане.")),
        ClanIsGone = new(NoteTemplate.ClanIsGone, new("Your clan was disbanded.", "Ваш клан распущен.")),
        WantsToJoin = new(NoteTemplate.WantsToJoin, new("{0} wants to join your clan.", "{0} просится в ваш клан.")),
        WarOnOthers = new(NoteTemplate.WarOnOthers, new("Your clan has declared war on {0}. The battle begins: {1}", "Ваш клан объявил войну: {0}. Начало боя: {1}")),
        WarOnUs = new(NoteTemplate.WarOnUs, new("The clan {0} has declared war on yours. The battle begins: {1}", "Клан {0} объявил вам войну. Начало боя: {1}"));

    private static readonly ImmutableArray<NoteText> _all =
    [
        WantsToTalk, WantsPlatoon,
        ClanInvites, Excluded, ClanRefuses, ClanAccepts,
        InvitationRefused, InvitationTaken, LeftClan, ClanIsGone, WantsToJoin,
        WarOnOthers, WarOnUs,
    ];

    public string Code => Form.Code;

    public string With(string name) => Form.Format(name);

    /// <inheritdoc cref="NoteTemplate.FindName(string)"/>
    public string? NameIn(string text) => Form.FindName(text);

    /// <summary>Translates a notification into the player's language. Text that another player has typed is returned unchanged.</summary>
    /// <param name="from">The sender's current nickname.</param>
    /// <param name="time">Start time of the clan war that the notification is about.</param>
    public static string Read(string code, string text, string from, string time)
    {
        foreach (var known in _all)
            if (known.Code == code && known.NameIn(text) is { } name)
                return known.Shown.With(known.Form.NamesSender ? from : name, time);
        return text;
    }
}
