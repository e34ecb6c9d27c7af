namespace Fenwaith.Game;

/// <summary>Requests about clans. The server doesn't confirm changes, so the clan has to be loaded again after each one.</summary>
internal sealed class ClanRequests(
    ServerRequests requests, ServerSession session, CoinOrders orders, OwnNickname nickname, PlayerClan clan)
{
    public void FetchOwnClan(Action<string> onReply) => requests.Send(Endpoints.GetClanList, new(), onReply);

    public void Create(string name, string tag, Action<string> onReply) =>
        orders.Place(CreateOrder(name, ClanFounding.Price, onReply), new() { { "name", name }, { "label", tag } });

    /// <summary>Creates the order for a new clan without placing it. It may only be completed in another scene.</summary>
    public CoinOrder CreateOrder(string name, int price, Action<string> onReply) => new(Endpoints.CreateClan, name, price)
    {
        OnReply = onReply,
        LookUp = () => session.RequestSender.Post(Endpoints.GetClanList, []),
        IsGranted = reply => ClanItem.Read(reply)?.Name == name,
    };

    public void Delete(Action<string> onReply) =>
        requests.Send(Endpoints.DeleteClan, new() { { "clanname", clan.Name } }, onReply);

    public void AddMember(string clanName, string nick, Action<string> onReply) =>
        requests.Send(Endpoints.AddClanUser, new() { { "clanname", clanName }, { "newuser", nick } }, onReply);

    public void RemoveMember(string nick, Action<string> onReply) =>
        requests.Send(Endpoints.DeleteClanUser, new() { { "clanname", clan.Name }, { "clanuser", nick } }, onReply);

    public void SetRole(string nick, int clanRole, Action<string> onReply)
    {
        RequestForm form = new() { { "clanname", clan.Name }, { "clanuser", nick }, { "clanrole", clanRole } };
        requests.Send(Endpoints.SetClanRole, form, onReply);
    }

    /// <summary>Finds clans that the player's clan can challenge now, and their members. Clans of similar strength come first.</summary>
    public void FindOpponents(string name, Action<IReadOnlyList<ClanItem>> onFound)
    {
        RequestForm form = new() { { "challengerClanTag", clan.Tag }, { "findClan", name } };
        requests.Send(Endpoints.FindClanForWar, form, reply =>
        {
            var clans = Records.Split(reply, Separator.Clan).Select(ClanItem.Read);
            onFound([.. clans.OfType<ClanItem>()]); // leaves out null, which stands for a clan that can't be read
        });
    }

    /// <summary>Finds clans with this text in their name, or with this tag. The server limits the number of results.</summary>
    public void Find(string name, Action<IReadOnlyList<ClanItem>> onFound) =>
        requests.Send(Endpoints.FindClan, new() { { "findClan", name } }, reply =>
        {
            // Names and tags look like "Iron Wolves [IW]".
            var namesAndTags = Records.SplitRecords(reply).Where(static clan => clan.LastIndexOf('[') > 0);
            var names = namesAndTags.Select(static clan => clan[..clan.LastIndexOf('[')].Trim());
            LoadClans(new(names), loadedClans: [], onFound);
        });

    /// <summary>Loads clans one after the other. Those that no longer exist are left out.</summary>
    private void LoadClans(Queue<string> names, List<ClanItem> loadedClans, Action<IReadOnlyList<ClanItem>> onLoaded)
    {
        if (!names.TryDequeue(out var name))
        {
            onLoaded(loadedClans);
            return;
        }
        LoadClan(name, loadedClan =>
        {
            if (loadedClan != null) loadedClans.Add(loadedClan);
            LoadClans(names, loadedClans, onLoaded);
        });
    }

    /// <param name="onLoaded">Called with the clan, or with null if it no longer exists.</param>
    public void LoadClan(string name, Action<ClanItem?> onLoaded) => requests.Send(
        Endpoints.GetClanList, new() { { "clanname", name } },
        onReply: reply => onLoaded(ClanItem.Read(reply)),
        onFailure: () => onLoaded(null));

    /// <param name="onCounted">Called with the number of members, or with null if the clan doesn't exist.</param>
    public void CountMembers(string clanName, Action<int?> onCounted) =>
        Find(clanName, clans => onCounted(clans.FirstOrDefault(found => found.Name == clanName)?.Users.Count));

    /// <summary>Checks whether a player, who may be the current one, can join a clan.</summary>
    /// <param name="onRefused">Called with the reason if they can't, because they have a clan or left one recently.</param>
    public void CheckIfCanJoin(string nick, Action<Phrase> onRefused, Action onFree) =>
        requests.Send(Endpoints.IsUserFreeForClan, new() { { "user", nick } }, reply =>
        {
            var isOwnPlayer = nick == nickname.UpdateFromAccount();
            if (reply == Replies.Yes) onFree();
            else if (reply == Replies.No) onRefused(isOwnPlayer ? UiText.YouHaveClan : UiText.PlayerHasClan);
            else onRefused(isOwnPlayer ? UiText.YouLeftClanRecently : UiText.PlayerLeftClanRecently);
            var isOwnClanUnknown = isOwnPlayer && reply == Replies.No && !clan.IsJoined;
            if (isOwnClanUnknown) clan.Load(); // the reply to joining it was lost
        });

    /// <summary>Checks whether another player can join the current player's clan.</summary>
    /// <param name="onRecentlyLeft">Called with a message if that player has recently left a clan and has to wait.</param>
    /// <param name="onHasClan">Called with a message if that player already has a clan.</param>
    public void CheckIfCanBeInvited(string nick, Action<Phrase> onRecentlyLeft, Action<Phrase> onHasClan, Action onFree) =>
        requests.Send(Endpoints.IsUserInClan, new() { { "user", nick } }, reply =>
        {
            // The server was asked whether the player has a clan, so "no" means that they are free.
            if (reply == Replies.No) onFree();
            else if (reply.StartsWith(Replies.Yes, StringComparison.Ordinal)) onHasClan(UiText.PlayerHasClan);
            else onRecentlyLeft(UiText.PlayerLeftClanRecently);
        });
}
