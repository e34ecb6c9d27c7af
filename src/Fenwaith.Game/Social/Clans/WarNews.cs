namespace Fenwaith.Game;

/// <summary>Tells the player what has changed since the server last sent the clan's wars.</summary>
internal sealed class WarNews(Messenger messenger, ChatNotices notices)
{
    /// <summary>Reports that the next war has been cancelled, if the reason is that the enemy clan no longer exists.</summary>
    public void ReportCancelledWar(IReadOnlyList<ClanWar> previousWars, List<ClanWar> wars)
    {
        var nextWar = previousWars.FirstOrDefault(static war => war.IsOpen && war.SecondsLeft > 0);
        if (nextWar == null) return;
        var isStillPlanned = wars.Exists(war => war.ChallengerTag == nextWar.ChallengerTag && war.InvitedTag == nextWar.InvitedTag);
        if (isStillPlanned) return;
        var enemyTag = nextWar.EnemyTag;
        messenger.Server?.Clans.Find(enemyTag, clans =>
        {
            if (!clans.Any(foundClan => foundClan.Tag == enemyTag)) notices.Show(UiText.WarCancelled.Format(enemyTag));
        });
    }

    /// <summary>Reports the results of the wars that have ended.</summary>
    /// <returns>Whether there are any.</returns>
    public bool ReportResults(IReadOnlyList<ClanWar> previousWars, List<ClanWar> wars)
    {
        var hasWarEnded = false;
        foreach (var previousWar in previousWars.Where(static war => war.IsOngoing))
        {
            var war = wars.Find(war => war.StartTime == previousWar.StartTime); // a clan has only one war at a time
            if (war?.Result is not { } result) continue;
            hasWarEnded = true;
            notices.Remove(UiText.WarResultsPending);
            var tone = war.HasWon switch { true => NoticeTone.Good, false => NoticeTone.Bad, _ => NoticeTone.Neutral };
            // The tag comes from the previous data, because the enemy clan may have been disbanded since.
            notices.ShowNews(UiText.WarIsOver.Format(previousWar.EnemyTag, result), tone);
        }
        return hasWarEnded;
    }
}
