using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// What the game itself writes into inboxes. It travels in one language, word for word the same in all games, and each player reads it in his own.
/// </summary>
/// <param name="Code">One of <see cref="NoteCodes"/>.</param>
/// <param name="Sent">As it travels, with a place for a name.</param>
/// <param name="Shown">The same for the eye. A war has its time there too.</param>
public sealed record NoteText(string Code, string Sent, Phrase Shown)
{
    private const string Place = "{0}";

    public static readonly NoteText
        WantsToTalk       = new(NoteCodes.PrivateInvitation, "User {0} invited you to private chat", new("{0} wants to talk to you.", "{0} хочет поговорить с вами.")),
        WantsPlatoon      = new(NoteCodes.PlatoonInvitation, "User {0} invited you to platoon chat", new("{0} wants to fight beside you in a platoon.", "{0} зовёт вас во взвод.")),
        ClanInvites       = new(NoteCodes.ClanInvitation, "Clan {0} has sent you the invitation to join", new("The clan {0} invites you.", "Клан {0} приглашает вас.")),
        Excluded          = new(NoteCodes.ClanExclusion, "You have been excluded from the Clan {0}", new("You are no longer in the clan {0}.", "Вы больше не в клане {0}.")),
        ClanRefuses       = new(NoteCodes.ClanAnswer, "Clan {0}" + NoteCodes.ClanRefusal, new("The clan {0} has declined your request.", "Клан {0} вам отказал.")),
        ClanAccepts       = new(NoteCodes.ClanAnswer, "Clan {0} accepted your request to join", new("The clan {0} has accepted you.", "Клан {0} принял вас.")),
        InvitationRefused = new(NoteCodes.ClanAnswer, "Player {0} did not accept the invitation to join", new("{0} has declined your invitation.", "{0} отклоняет приглашение в клан.")),
        InvitationTaken   = new(NoteCodes.ClanAnswer, "Player {0} accepted the invitation to join", new("{0} has joined your clan.", "{0} теперь в вашем клане.")),
        LeftClan          = new(NoteCodes.ClanLeft, "Player {0} left the Brigade.", new("{0} has left your clan.", "{0} больше не в вашем клане.")),
        ClanIsGone        = new(NoteCodes.ClanLeft, "Your Brigade has been disbanded", new("Your clan was disbanded.", "Ваш клан распущен.")),
        WantsToJoin       = new(NoteCodes.ClanRequest, "Player {0} wants to join the Clan", new("{0} wants to join your clan.", "{0} просится в ваш клан.")),
        WarOnOthers       = new(NoteCodes.WarDeclaration, "You declared war on  {0} and the battle is scheduled for ", new("Your clan has declared war on {0}. The battle begins: {1}", "Ваш клан объявил войну: {0}. Начало боя: {1}")),
        WarOnUs           = new(NoteCodes.WarDeclaration, "Clan {0} declared war on you and the battle is scheduled for ", new("The clan {0} has declared war on yours. The battle begins: {1}", "Клан {0} объявил вам войну. Начало боя: {1}"));

    private static readonly ImmutableArray<NoteText> _all =
        [WantsToTalk, WantsPlatoon, ClanInvites, Excluded, ClanRefuses, ClanAccepts, InvitationRefused, InvitationTaken, LeftClan, ClanIsGone, WantsToJoin, WarOnOthers, WarOnUs];

    public string With(string name) => Sent.Replace(Place, name, StringComparison.Ordinal);

    /// <returns>Whom a text is about; none when it is another one.</returns>
    public string? NameIn(string text)
    {
        var (before, behind) = Sent.Split(Place) is [var start, var end] ? (start, end.TrimEnd()) : (Sent, "");
        text = text.TrimEnd();
        return text.Length >= before.Length + behind.Length && text.StartsWith(before, StringComparison.Ordinal) && text.EndsWith(behind, StringComparison.Ordinal)
            ? text[before.Length..^behind.Length].Trim() : null;
    }

    /// <summary>For the player. What others have typed stays as it is.</summary>
    /// <param name="time">When the war begins that it speaks of.</param>
    public static string Read(string code, string text, string time)
    {
        foreach (var known in _all)
            if (known.Code == code && known.NameIn(text) is { } name) return known.Shown.With(name, time);
        return text;
    }
}
