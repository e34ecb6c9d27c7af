namespace Fenwaith.Game;

/// <summary>Lets the clan's general and commanders find other clans and declare war on them.</summary>
public sealed class WarDeclaration(Messenger messenger, PlayerClan clan, WarTeam team, ChatNotices notices)
{
    /// <summary>Until this time, further declarations are ignored, because the server may still reply to the last one.</summary>
    private double _replyDeadline;

    public IReadOnlyList<ClanItem> Opponents { get; private set; } = [];

    /// <summary>Searches for clans by name or tag. Without a name, finds clans of similar strength that have no war yet.</summary>
    /// <param name="onFound">Called when the server has sent the clans.</param>
    public void FindOpponents(string name, Action? onFound = null)
    {
        if (name == "") messenger.Server?.Clans.FindOpponents(name, StoreResult);
        else messenger.Server?.Clans.Find(name, StoreResult);

        void StoreResult(IReadOnlyList<ClanItem> clans)
        {
            SetOpponents(clans);
            onFound?.Invoke();
        }
    }

    public void SetOpponents(IReadOnlyList<ClanItem> clans) =>
        Opponents = [.. clans.Where(otherClan => otherClan.Tag != clan.Tag)];

    /// <param name="onRefused">Called with the reason if the war can't be declared.</param>
    public void Declare(ClanItem enemyClan, Action<Phrase> onRefused)
    {
        if (Clock.Now < _replyDeadline) return;
        _replyDeadline = Clock.Now + Messenger.ReplyTimeoutSeconds;
        messenger.Server?.ClanWars.Challenge(enemyClan.Tag, reply =>
        {
            _replyDeadline = 0;
            if (ParseStartTime(reply) is { } warTime)
            {
                Announce(enemyClan, warTime);
                return;
            }
            MenuSounds.PlayError();
            onRefused(reply == Replies.SameClans ? UiText.CantAttackOwnClan : UiText.ClanNotReady);
        });
    }

    /// <summary>Returns the start time of the war if the server has accepted the declaration, otherwise null.</summary>
    private static string? ParseStartTime(string reply) =>
        reply.StartsWith(Replies.WarDate, StringComparison.Ordinal) ? reply[Replies.WarDate.Length..].Trim() : null;

    /// <summary>Notifies the members of the player's clan and the commanders of the other one.</summary>
    private void Announce(ClanItem enemyClan, string warTime)
    {
        var timeSuffix = Separator.WarTime + warTime;
        var ownClanText = NoteText.OwnWarDeclaration.FormatText(enemyClan.Name) + timeSuffix;
        var enemyClanText = NoteText.EnemyWarDeclaration.FormatText(clan.Name) + timeSuffix;
        foreach (var member in clan.Members) messenger.Server?.ClanWars.NotifyAboutWar(member.UserNick, NoteCodes.WarDeclaration, ownClanText);
        messenger.Server?.ClanWars.NotifyCommanders(enemyClan.Name, NoteCodes.WarDeclaration, enemyClanText);
        team.LoadAll();
        FindOpponents(""); // refreshes the list, because clans that are at war now can't be challenged
        notices.Show(UiText.WarIsDeclared, NoticeTone.Good);
    }

    public void Clear()
    {
        Opponents = [];
        _replyDeadline = 0;
    }
}
