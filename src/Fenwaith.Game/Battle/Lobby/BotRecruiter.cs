using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Finds bots for the places of a battle that no player has taken.</summary>
internal static class BotRecruiter
{
    /// <summary>
    /// So many tiers bots may be below and above a player's vehicle: who has just begun shall not meet much stronger ones.
    /// </summary>
    private const int TiersBelow = 2, TiersAbove = 1;

    /// <summary>So long overdue, another game that has brought some bots brings no more. A host's last ones come within 6 seconds.</summary>
    private const double LongestDelay = 8;

    public static void TakeFreePlaces(Room room)
    {
        var hasBots = room[GameNetwork.RoomParam_IsAiPlayer].Int != 0;
        var isOverdue = GameNetwork.SecondsToBots(room) < -LongestDelay;
        if (hasBots && !isOverdue && !GameNetwork.LobbyAiPlayers.Any(GameNetwork.IsOwnBot)) return; // another game brings them
        Take(room, GameNetwork.MaxGamePlayers - GameNetwork.RoomPlayerCount);
    }

    /// <summary>Bots take after the players in turn, so that they fit all of them.</summary>
    public static void Take(Room room, int places)
    {
        var drivers = MenuAiManager.IsActiveAI ? room.Others : room.Players;
        var players = drivers.Where(static player => !GameNetwork.IsFromMenu(player.Name)).ToArray();
        if (players.Length == 0) return; // it is not known yet what they drive
        var before = GameNetwork.LobbyAiPlayerCount;
        var bots = new string[places];
        for (var i = 0; i < bots.Length; i++)
        {
            var tank = MenuAiManager.OnlyTank ?? VehicleFor(players[(before + i) % players.Length], room);
            Library.Prepare(tank.TemplatePath);
            bots[i] = GameNetwork.BuildAiPlayerName(new UserName().CreateNickAI(), tank.GetTankID(), CannonFor(tank));
        }
        GameNetwork.SetRoomAiPlayers(room, bots);
    }

    /// <summary>
    /// One that fits to fight with and against this player. Who has just come from the menu has not said yet what he drives.
    /// </summary>
    /// <param name="room">Whatever he says, the server lets no bots in that are too strong for its level.</param>
    public static Tank VehicleFor(Player player, Room room)
    {
        if (GameNetwork.IsFromMenu(player.Name)) return VehicleFor(tier: 0);
        var vehicle = GameNetwork.DepackTankIdFromNetPlayerName(player.Name);
        var level = BattleLevel.Of(room[GameNetwork.RoomParam_MatchMakingId].Int);
        return VehicleFor(TankManager.Instance.ResolveTierById(vehicle), level.LastTier);
    }

    public static Tank VehicleFor(int tier, int lastTier = int.MaxValue)
    {
        var lowest = Math.Min(tier - TiersBelow, lastTier);
        var highest = Math.Min(tier + TiersAbove, lastTier);
        var fitting = Tanks.ForPlayers.Where(tank => !tank.IsAceTank && tank.Tier >= lowest && tank.Tier <= highest).ToArray();
        return fitting[Dice.Whole(0, fitting.Length)];
    }

    /// <summary>
    /// Often that of another vehicle, as players exchange theirs too. None of a higher tier: newcomers shall meet no stronger ones.
    /// </summary>
    public static int CannonFor(Tank tank)
    {
        var cannons = WeaponManager.Instance.GetPrimaryWeaponTierIDList(tank.Tier);
        return cannons[Dice.Whole(0, cannons.Count)];
    }
}
