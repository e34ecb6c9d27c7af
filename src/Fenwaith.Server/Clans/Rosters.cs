namespace Fenwaith.Server;

/// <summary>A clan's team for its war.</summary>
/// <param name="ChangedNick">The name of the player whom the latest change affected.</param>
internal sealed record Roster(string ChangedNick, IReadOnlyList<Account> Team)
{
    public string Format()
    {
        var members = Team.Select(static member => string.Join(Separator.Field, member.Nick, member.ClanRole));
        return ChangedNick + Separator.Clan + Records.JoinRecords(members);
    }

    /// <summary>Reads the names of the players from what <see cref="Format"/> has returned, if anything.</summary>
    public static (string ChangedNick, IEnumerable<string> TeamNicks)? ParseNicks(string? text)
    {
        var parts = Records.Split(text, Separator.Clan);
        if (parts.Length == 0) return null;
        var members = Records.SplitRecords(parts[^1]);
        var teamNicks = members.Select(static member => Records.Split(member, Separator.Field)[0]);
        return (parts[0], teamNicks);
    }
}

/// <summary>Stores the teams for clan wars as messages. Each change adds a roster; only the newest counts.</summary>
internal static class Rosters
{
    public const int MaxTeamSize = 6;
    private const string AddPlayerAction = "AddUserToWar";
    private const int RosterLifetimeSeconds = 2 * 3600;
    private const long Newest = 0; // stands for the newest roster, in place of a roster's id

    public static void RegisterHandlers(EndpointRouter endpoints)
    {
        endpoints.HandleLockedWrite(Endpoints.ChangeWarTeam, ChangeTeam);
        endpoints.HandleRead(Endpoints.GetWarTeam, static async (transaction, request) =>
        {
            var rosterId = request.GetInteger("random"); // Newest, if the member has missed the notifications
            var roster = await LoadRoster(transaction, request.Sender.ClanId, rosterId);
            return roster?.Format() ?? Replies.NoMessage;
        });
    }

    /// <summary>Adds a player to the team or removes one. Several commanders may do so at the same time.</summary>
    /// <returns>The id of the new roster, or an empty string if the change isn't possible.</returns>
    private static async Task<EndpointReply> ChangeTeam(
        Transaction transaction, Account sender, EndpointRequest request)
    {
        if (!sender.IsCommander) return "";
        var isAdding = request["msgid"] == AddPlayerAction; // every other action removes the player
        // The name is followed by the team as the sender's game knows it, which may be outdated.
        var nick = Records.Split(request["msg"], Separator.Clan)[0].Trim();
        if (await AccountTable.FindByNick(transaction, nick) is not { } player) return "";

        var roster = await LoadRoster(transaction, sender.ClanId);
        var team = roster?.Team.Where(member => member.Id != player.Id).ToList() ?? [];
        if (isAdding && player.ClanId == sender.ClanId) team.Add(player);
        if (team.Count > MaxTeamSize) return "";

        var rosterText = new Roster(player.Nick, team).Format();
        var action = request.GetSanitizedValue("msgid");
        var rosterId = await Messages.AddMessage(
            transaction, MessageKind.Roster, sender, sender.ClanId, rosterText, extra: action);
        return rosterId.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>Loads a clan's newest roster, or one by its id, without the players who have left the clan.</summary>
    public static async Task<Roster?> LoadRoster(Transaction transaction, long clanId, long rosterId = Newest)
    {
        if (clanId == 0) return null;
        var text = await transaction.QueryFirst<string>($"""
            SELECT text FROM message WHERE kind = 'Roster' AND to_id = @clan
            AND (@rosterId = {Newest} OR id = @rosterId) AND time > @since
            ORDER BY id DESC LIMIT 1
            """, new { clan = clanId, rosterId, since = Timestamps.Now - RosterLifetimeSeconds });
        if (Roster.ParseNicks(text) is not { } nicks) return null;

        var players = await AccountTable.FindByNicks(transaction, nicks.TeamNicks);
        var members = players.Select(static entry => entry.Account).Where(player => player.ClanId == clanId);
        return new(nicks.ChangedNick, [.. members]);
    }

    /// <summary>Whether a commander has put the player into the clan's team for its war.</summary>
    public static async Task<bool> IsInTeam(Transaction transaction, Account player) =>
        await LoadRoster(transaction, player.ClanId) is { } roster && roster.Team.Any(member => member.Id == player.Id);

    /// <summary>Returns a player's side in a war and the seconds until it starts, for the room server.</summary>
    public static async Task<WarAssignment> GetWarAssignment(Transaction transaction, string nick, string room)
    {
        if (await Wars.FindByRoom(transaction, room) is not { } war) return default;
        if (await AccountTable.FindByNick(transaction, nick) is not { } player) return default;
        var side = await IsInTeam(transaction, player) ? war.GetSide(player.ClanId) : 0;
        return new(side, war.StartsAt - Timestamps.Now);
    }

    /// <summary>Deletes both clans' teams when a war is over or cancelled: each war has its own teams.</summary>
    public static Task DeleteTeams(Transaction transaction, ClanWar war) =>
        transaction.Execute("DELETE FROM message WHERE kind = 'Roster' AND to_id IN (@ChallengerId, @InvitedId)", war);
}
