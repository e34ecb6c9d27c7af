namespace Fenwaith.Server;

/// <summary>
/// Decides which messages a player's full inbox loses. Half of the space is reserved for friends and clan members, and
/// the other half for strangers. Players who have sent the most lose their oldest messages first, so spammers can't
/// push out other players' messages.
/// </summary>
internal static class Inbox
{
    public static async Task Shorten(Transaction transaction, MessageKind kind, long receiverId, int maxMessages)
    {
        var messages = await transaction.Query<(long Id, long SenderId, long SenderClanId)>("""
            SELECT message.id, from_id, clan_id FROM message JOIN account ON account.id = from_id
            WHERE kind = @kind AND to_id = @to ORDER BY message.id DESC
            """, new { kind = $"{kind}", to = receiverId });
        var friendIds = await FindFriends(transaction, receiverId);
        var ownClanId = await transaction.QueryFirst<long>("SELECT clan_id FROM account WHERE id = @to", new { to = receiverId });
        var rankedMessages = RankMessages(messages.Select(message =>
        {
            var isFellowMember = ownClanId != 0 && message.SenderClanId == ownClanId;
            return (message.Id, message.SenderId, IsKnown: isFellowMember || friendIds.Contains(message.SenderId));
        }));
        foreach (var id in rankedMessages.Skip(maxMessages)) await transaction.Execute("DELETE FROM message WHERE id = @id", new { id });
    }

    private static async Task<IReadOnlySet<long>> FindFriends(Transaction transaction, long playerId)
    {
        var profile = Profile.FromJson(
            await transaction.QueryFirst<string>("SELECT body FROM profile WHERE account_id = @id", new { id = playerId }));
        var friends = await AccountTable.FindByNicks(transaction, Records.SplitRecords(profile?[ProfileKeys.Friends]));
        return friends.Select(static friend => friend.Account.Id).ToHashSet();
    }

    /// <summary>Puts the most important messages first. Friends and strangers take turns, and so do the senders among them.</summary>
    /// <param name="messages">The messages, newest first.</param>
    private static IEnumerable<long> RankMessages(IEnumerable<(long Id, long SenderId, bool IsKnown)> messages)
    {
        var messagesByGroup = messages.ToLookup(static message => message.IsKnown);
        var fromFriends = TakeTurns(messagesByGroup[true]);
        var fromStrangers = TakeTurns(messagesByGroup[false]);
        for (var rank = 0; rank < Math.Max(fromFriends.Length, fromStrangers.Length); rank++)
        {
            if (rank < fromFriends.Length) yield return fromFriends[rank];
            if (rank < fromStrangers.Length) yield return fromStrangers[rank];
        }
    }

    /// <summary>Puts the newest message of each sender first, then the second newest of each, and so on.</summary>
    private static long[] TakeTurns(IEnumerable<(long Id, long SenderId, bool IsKnown)> messages)
    {
        var messagesWithTurns = messages.GroupBy(static message => message.SenderId)
            .SelectMany(static ownMessages => ownMessages.Select(static (message, turn) => (message.Id, Turn: turn)));
        return
        [
            .. messagesWithTurns.OrderBy(static message => message.Turn).ThenByDescending(static message => message.Id)
                .Select(static message => message.Id),
        ];
    }
}
