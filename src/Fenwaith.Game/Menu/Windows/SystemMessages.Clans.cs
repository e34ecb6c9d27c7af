using static Fenwaith.Game.MessageTopic;

namespace Fenwaith.Game;

// Messages about clans and moderation.
public static partial class SystemMessages
{
    // Clans
    public static readonly SystemMessage ClanCreateDenied = new(Clan, new("Not yet", "Пока рано"),
        new("You can create a clan after {0} battles.", "Создать клан можно после {0} боёв."), UiText.Ok);
    public static readonly SystemMessage LeaveClan = new(Clan, new("Leave the clan?", "Покинуть клан?"),
        new("You can join or create another clan in an hour.", "Вступить в другой или создать свой можно будет через час."), new("Leave", "Покинуть"), new("Stay", "Остаться"));
    public static readonly SystemMessage HandOverClan = new(Clan, new("Hand the clan over?", "Передать клан?"),
        new("{0} will become the general, and you'll be a soldier.", "Генералом станет {0}, а вы будете бойцом."), new("Hand over", "Передать"), new("Keep it", "Оставить"));
    public static readonly SystemMessage DismissClan = new(Clan, new("Disband the clan?", "Распустить клан?"),
        new("All members will be removed. This can't be undone.", "Все участники останутся без клана. Отменить это нельзя."), new("Disband", "Распустить"), new("Keep it", "Оставить"));

    // Moderation
    public static readonly SystemMessage BanSuccesfull = new(Good, UiText.BanInChat, UiText.PlayerWasBanned, UiText.Ok);
    public static readonly SystemMessage BanRefused = new(Problem, UiText.BanInChat, UiText.BanFailed, UiText.Ok);
}
