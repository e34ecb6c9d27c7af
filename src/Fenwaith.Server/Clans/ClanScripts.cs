using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// Handles requests about clans and their members. The server checks what each member is allowed to do; the game only displays it.
/// </summary>
internal static class ClanScripts
{
    private const int Price = 1_000_000, MaxResults = 20;

    /// <summary>
    /// How many seconds players who have left a clan have to wait before joining another one. The game's texts say that it is an hour.
    /// </summary>
    private const int SecondsWithoutClan = 3600;

    public static void Map(ScriptMap scripts, Database database)
    {
        scripts.Handle(Scripts.GetClanList, call => database.Read(transaction => Show(transaction, call)));
        scripts.Handle(Scripts.CreateClan, call => call.WriteLocked(database, (transaction, sender) => Create(transaction, sender, call)));
        scripts.Handle(Scripts.DeleteClan, call => call.WriteLocked(database, (transaction, sender) => Delete(transaction, sender, call)));
        scripts.Handle(Scripts.AddClanUser, call => Change(database, call, AddMember));
        scripts.Handle(Scripts.DeleteClanUser, call => Change(database, call, RemoveMember));
        scripts.Handle(Scripts.SetClanRole, call => Change(database, call, SetRole));
        scripts.Handle(Scripts.FindClan, call => database.Read<ScriptReply>(async transaction =>
            Records.JoinRecords((await Find(transaction, call["findClan"])).Select(static clan => $"{clan.Name}[{clan.Tag}]"))));
        scripts.Handle(Scripts.FindClanForWar, call => database.Read<ScriptReply>(async transaction =>
        {
            List<string> found = [];
            foreach (var clan in await FindOpponents(transaction, call["findClan"], call.Sender.ClanId))
                found.Add(await clan.Format(transaction));
            return Records.JoinRecords(found, Separator.Clan);
        }));
        scripts.Handle(Scripts.IsUserInClan, call => database.Read<ScriptReply>(async transaction =>
            await MayJoin(transaction, call["user"]) switch { null => Answers.LeftClanRecently, true => Answers.No, _ => Answers.Yes }));
        scripts.Handle(Scripts.IsUserFreeForClan, call => database.Read<ScriptReply>(async transaction =>
            await MayJoin(transaction, call["user"]) switch { null => Answers.LeftClanRecently, true => Answers.Yes, _ => Answers.No }));
    }

    /// <summary>Returns the requested clan, or the sender's own clan if the request doesn't name one.</summary>
    private static async Task<ScriptReply> Show(Transaction transaction, ScriptCall call)
    {
        if (call.Find("clanname") is { Length: > 0 } name)
            return await Clan.FindByName(transaction, name) is { } other
                ? await other.Format(transaction) : Answers.NoSuchClan;
        return await Clan.FindById(transaction, call.Sender.ClanId) is { } own
            ? await own.Format(transaction) : Answers.NoClan;
    }

    private static async Task<ScriptReply> Create(Transaction transaction, Account sender, ScriptCall call)
    {
        var (name, tag) = (call["name"].Trim(), call["label"].Trim());
        if (!TextRules.IsClanName(name) || !TextRules.IsClanTag(tag) || sender.ClanId != 0) return Answers.No;
        if (!MayJoin(sender)) return Answers.LeftClanRecently;
        if (await Profiles.Load(transaction, sender) is not { } profile || profile.GetInteger(ProfileKeys.Coins) < Price) return Answers.No;
        if (await Clan.FindByName(transaction, name) != null) return Answers.ClanNameTaken;
        var clan = await transaction.QueryFirst<long?>(
            "INSERT INTO clan (name, name_key, tag, tag_key) VALUES (@name, @nameKey, @tag, @tagKey) ON CONFLICT DO NOTHING RETURNING id",
            new { name, nameKey = Accounts.GetNameKey(name), tag, tagKey = Accounts.GetNameKey(tag) });
        if (clan == null) return Answers.ClanTagTaken;
        await transaction.Execute("UPDATE account SET clan_id = @clan, clan_role = @role WHERE id = @Id",
            new { clan, role = ClanRoles.General, sender.Id });
        await JoinRequests.DeleteForPlayer(transaction, sender.Id);
        // The game subtracts the price from its own copy of the balance too.
        profile.Set(ProfileKeys.Coins, profile.GetInteger(ProfileKeys.Coins) - Price);
        await Profiles.Save(transaction, sender, profile);
        return Answers.Ok;
    }

    private static async Task<ScriptReply> Delete(Transaction transaction, Account sender, ScriptCall call)
    {
        if (sender is not { ClanId: not 0, ClanRole: ClanRoles.General }) return ScriptCall.Refuse(call.Script);
        await JoinRequests.DeleteForClan(transaction, sender.ClanId);
        await WarScripts.CancelWars(transaction, sender.ClanId);
        await ClanNotifications.Send(transaction, sender, sender.ClanId, ClanNotifications.ToAllButGeneral, NoteTemplate.ClanIsGone);
        await transaction.Execute("UPDATE account SET clan_id = 0, clan_role = 0 WHERE clan_id = @ClanId", sender);
        await Clan.DeleteEmpty(transaction, sender.ClanId);
        return "";
    }

    /// <summary>Changes a clan without returning anything. The game sees the result when it loads the clan again.</summary>
    private static Task<ScriptReply> Change(
        Database database, ScriptCall call, Func<Transaction, Account, ScriptCall, Task> change) =>
        call.WriteLocked(database, async (transaction, sender) =>
        {
            await change(transaction, sender, call);
            return "";
        });

    /// <summary>
    /// Adds a member to a clan. This is only possible in answer to an invitation or to a request to join, so that both sides have agreed.
    /// </summary>
    private static async Task AddMember(Transaction transaction, Account sender, ScriptCall call)
    {
        if (await Clan.FindByName(transaction, call["clanname"]) is not { } clan) return;
        if (await Accounts.Find(transaction, call["newuser"]) is not { } player || !MayJoin(player)) return;
        var isOwnAnswer = player.Id == sender.Id;
        if (!isOwnAnswer && !(sender.IsRecruiter && sender.ClanId == clan.Id)) return;
        if (await CountMembers(transaction, clan.Id) >= ClanRoles.MaxMembers) return;
        var isWanted = isOwnAnswer
            ? await JoinRequests.AnswerInvitation(transaction, clan.Id, player.Id)
            : await JoinRequests.AnswerRequest(transaction, clan.Id, player.Id);
        if (!isWanted) return;
        await JoinRequests.DeleteForPlayer(transaction, player.Id);
        await transaction.Execute("UPDATE account SET clan_id = @clan, clan_role = @role WHERE id = @player AND clan_id = 0",
            new { clan = clan.Id, role = ClanRoles.Soldier, player = player.Id });
    }

    /// <summary>Removes a member from a clan. Generals can't leave until they have handed over the clan, but they can disband it.</summary>
    private static async Task RemoveMember(Transaction transaction, Account sender, ScriptCall call)
    {
        if (await FindFellowMember(transaction, sender, call) is not { } member || member.ClanRole == ClanRoles.General) return;
        if (member.Id != sender.Id && sender.ClanRole != ClanRoles.General) return;
        await transaction.Execute("UPDATE account SET clan_id = 0, clan_role = 0, clan_left_at = @now WHERE id = @Id",
            new { now = Times.Now, member.Id });
        await JoinRequests.DeleteForMember(transaction, member.Id);
        if (member.Id == sender.Id)
        {
            await ClanNotifications.Send(
                transaction, sender, sender.ClanId, ClanNotifications.ToOfficers, NoteTemplate.LeftClan, sender.Nick);
        }
        else if (await Clan.FindById(transaction, sender.ClanId) is { } clan)
        {
            await Messages.Add(
                transaction, MessageKind.Note, sender, member.Id, NoteTemplate.Excluded.Format(clan.Name), code: NoteCodes.ClanExclusion);
        }
        await Clan.DeleteEmpty(transaction, member.ClanId);
    }

    private static async Task SetRole(Transaction transaction, Account sender, ScriptCall call)
    {
        var role = call.GetInteger("clanrole");
        if (sender.ClanRole != ClanRoles.General) return;
        if (await FindFellowMember(transaction, sender, call) is not { } member || member.Id == sender.Id) return;
        if (role != ClanRoles.General && await CountMembers(transaction, member.ClanId, role) >= ClanRoles.GetMaxMembers(role)) return;
        if (role == ClanRoles.General) await Give(sender, ClanRoles.Soldier);
        await Give(member, role);
        await JoinRequests.ForwardToOfficers(transaction, member.ClanId);

        Task<int> Give(Account to, int role) =>
            transaction.Execute("UPDATE account SET clan_role = @role WHERE id = @Id", new { role, to.Id });
    }

    /// <summary>Finds the player that a request is about. Returns null if this player isn't in the sender's clan.</summary>
    private static async Task<Account?> FindFellowMember(Transaction transaction, Account sender, ScriptCall call)
    {
        if (sender.ClanId == 0) return null;
        var named = await Accounts.Find(transaction, call["clanuser"]);
        return named?.ClanId == sender.ClanId ? named : null;
    }

    private static Task<long> CountMembers(Transaction transaction, long clan, int role = 0) =>
        transaction.QueryFirst<long>(
            "SELECT COUNT(*) FROM account WHERE clan_id = @clan AND (@role = 0 OR clan_role = @role)", new { clan, role });

    /// <summary>Finds clans by part of their name or by their tag. Exact matches come first.</summary>
    private static Task<IReadOnlyList<Clan>> Find(Transaction transaction, string name)
    {
        var key = Accounts.GetNameKey(name.Trim());
        return transaction.Query<Clan>($"""
            SELECT * FROM clan WHERE name_key LIKE @part ESCAPE '!' OR tag_key = @key
            ORDER BY CASE WHEN name_key = @key THEN 0 WHEN tag_key = @key THEN 1 ELSE 2 END, points DESC, id LIMIT {MaxResults}
            """, new { part = Transaction.CreateLikePattern(key), key });
    }

    /// <summary>Finds clans that have no open war. Clans with a similar number of points come first.</summary>
    private static async Task<IReadOnlyList<Clan>> FindOpponents(Transaction transaction, string name, long own)
    {
        var points = await Clan.FindById(transaction, own) is { } clan ? clan.Points : 0;
        var part = Transaction.CreateLikePattern(Accounts.GetNameKey(name.Trim()));
        // Keep these two conditions separate. If they were joined by OR, PostgreSQL would compare every clan with every war.
        return await transaction.Query<Clan>($"""
            SELECT * FROM clan WHERE name_key LIKE @part ESCAPE '!' AND id <> @own
            AND NOT EXISTS (SELECT 1 FROM clan_war WHERE challenger_id = clan.id AND {ClanWar.OpenCondition} AND starts_at > @since)
            AND NOT EXISTS (SELECT 1 FROM clan_war WHERE invited_id = clan.id AND {ClanWar.OpenCondition} AND starts_at > @since)
            ORDER BY ABS(points - @points), id LIMIT {MaxResults}
            """, new { part, own, points, since = Times.Now - ClanWar.MaxWarSeconds });
    }

    /// <returns>Whether the player can join a clan. Null if they have left one recently and have to wait.</returns>
    private static async Task<bool?> MayJoin(Transaction transaction, string nick)
    {
        if (await Accounts.Find(transaction, nick) is not { ClanId: 0 } player) return false;
        return MayJoin(player) ? true : null;
    }

    private static bool MayJoin(Account player) => player.ClanId == 0 && player.ClanLeftAt < Times.Now - SecondsWithoutClan;
}
