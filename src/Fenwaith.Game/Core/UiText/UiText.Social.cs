namespace Fenwaith.Game;

// Text about chats, friends and requests. {0} usually stands for a player's name.
public static partial class UiText
{
    public static readonly Phrase Messages = new("Messages", "Сообщения");
    public static readonly Phrase Public = new("Public", "Общий");
    public static readonly Phrase Private = new("Private", "Личный");
    public static readonly Phrase Platoon = new("Platoon", "Взвод");
    public static readonly Phrase Inbox = new("Inbox", "Входящие");
    public static readonly Phrase WriteMessage = new("Write a message", "Напишите сообщение");
    public static readonly Phrase FindPlayer = new("Find a player", "Найти игрока");
    public static readonly Phrase Friends = new("Friends", "Друзья");
    public static readonly Phrase Blocked = new("Blocked", "Заблокированные");
    public static readonly Phrase Conversations = new("Chats", "Чаты");
    public static readonly Phrase InBattle = new("In battle", "В бою");
    public static readonly Phrase NewMessages = new("New", "Новое");
    public static readonly Phrase FriendInvitesYou = new("Invited you", "Зовёт вас");
    public static readonly Phrase FriendIsInvited = new("Invited", "Ждём ответа");
    public static readonly Phrase IsReady = new("Ready", "Готов");
    public static readonly Phrase IsNotReady = new("Not ready", "Не готов");
    public static readonly Phrase FriendIsReturning = new("Coming back", "Возвращается");

    // Buttons beside players, invitations and requests
    public static readonly Phrase InviteToPlatoon = new("Invite to platoon", "Позвать во взвод");
    public static readonly Phrase Chat = new("Chat", "Чат");
    public static readonly Phrase AddFriend = new("Add friend", "В друзья");
    public static readonly Phrase RemoveFriend = new("Remove", "Из друзей");
    public static readonly Phrase LeaveChat = new("Leave", "Покинуть");
    public static readonly Phrase Block = new("Block", "В блок");
    public static readonly Phrase Unblock = new("Unblock", "Разблокировать");
    public static readonly Phrase IAmReady = new("I'm ready", "Я готов");
    public static readonly Phrase LeavePlatoon = new("Leave platoon", "Выйти из взвода");
    public static readonly Phrase Join = new("Join", "Вступить");
    public static readonly Phrase Accept = new("Accept", "Принять");
    public static readonly Phrase Decline = new("Decline", "Отклонить");
    public static readonly Phrase Delete = new("Delete", "Удалить");
    public static readonly Phrase OpenChat = new("Open chat", "Открыть чат");

    // Hints on pages that have no messages or players yet
    public static readonly Phrase ChooseConversation = new("Choose a chat, or start one with a friend.", "Выберите чат или начните новый с другом.");
    public static readonly Phrase PlayerInvitesToPlatoon = new("{0} invited you to a platoon", "{0} зовёт вас во взвод");
    public static readonly Phrase PlatoonDescription = new("You'll fight side by side in the same battles.", "Вы будете сражаться бок о бок в одних и тех же боях.");
    public static readonly Phrase NoPlatoonYet = new("Invite a friend or find a player by name to fight side by side.", "Позовите друга или найдите игрока по имени, чтобы сражаться бок о бок.");
    public static readonly Phrase NoFriendsYet = new("Your friend list is empty. Find players by name to chat or fight side by side.", "Список друзей пуст. Найдите игрока по имени, чтобы пообщаться или вместе пойти в бой.");
    public static readonly Phrase NoOtherPlayers = new("The game is running only on your computer. To play with others, start it with a server's address.", "Игра идёт только на вашем компьютере. Чтобы играть с другими, укажите при запуске адрес сервера.");
    public static readonly Phrase NoBlockedPlayers = new("You haven't blocked anyone. Blocked players can't message or invite you.", "Вы никого не заблокировали. Заблокированные не могут писать вам и приглашать вас.");
    public static readonly Phrase FetchingMessages = new("Loading your messages", "Загружаем сообщения");
    public static readonly Phrase InboxIsEmpty = new("Invitations, requests and news will appear here.", "Здесь появятся приглашения, заявки и новости.");

    // Text for moderators
    public static readonly Phrase Moderation = new("Moderation", "Модерация");
    public static readonly Phrase PublicChat = new("Public chat", "Общий чат");
    public static readonly Phrase BanInChat = new("Ban from chat", "Закрыть доступ в чат");
    public static readonly Phrase BanOnServer = new("Ban from the server", "Заблокировать аккаунт");
    public static readonly Phrase Reason = new("Reason", "Причина");
    public static readonly Phrase Ban = new("Ban", "Заблокировать");
    public static readonly Phrase PlayerWasBanned = new("{0} was banned", "Игрок {0} заблокирован");
    public static readonly Phrase BanFailed = new("{0} couldn't be banned", "Не удалось заблокировать игрока {0}");
    public static readonly Phrase ConfirmBan = new("Ban {0}?", "Заблокировать игрока {0}?");
    public static readonly Phrase BanInChatEffect = new("This player won't be able to send messages.", "Игрок никому не сможет писать.");
    public static readonly Phrase BanOnServerEffect = new("This player won't be able to use their account.", "Игрок не сможет войти в свой аккаунт.");
    public static readonly Phrase ForbiddenWord = new("Forbidden word", "Запрещённое слово");
    public static readonly Phrase ForEveryoneOnline = new("For everyone online", "Для всех, кто в сети");
    public static readonly Phrase Send = new("Send", "Отправить");

    // System messages in the chat
    public static readonly Phrase AlreadyFriends = new("your friendlist already contains {0}", "{0} уже у вас в друзьях");
    public static readonly Phrase FriendAdded = new("user {0} added to your friendlist", "{0} теперь у вас в друзьях");
    public static readonly Phrase FriendListIsFull = new("your friendlist is full", "Список друзей полон");
    public static readonly Phrase FriendRemoved = new("player {0} deleted from friendlist", "{0} больше не в друзьях");
    public static readonly Phrase AlreadyBlocked = new("your blacklist already contains {0}", "Игрок {0} уже заблокирован");
    public static readonly Phrase PlayerWasBlocked = new("user {0} added to your blacklist", "Игрок {0} заблокирован");
    public static readonly Phrase BlacklistIsFull = new("your blacklist is full", "Чёрный список полон");
    public static readonly Phrase PlayerWasUnblocked = new("player {0} deleted from blacklist", "Игрок {0} разблокирован");
    public static readonly Phrase UnblockFirst = new("unblock player {0} first to send an invitation", "Чтобы позвать игрока {0}, сначала разблокируйте его");
    public static readonly Phrase PlayerNotFound = new("player not found", "Игрок не найден");
    public static readonly Phrase NotInPlatoonWindow = new("not available in the platoon window", "В окне взвода это недоступно");
    public static readonly Phrase NameTooShort = new("please enter at least 3 characters", "Введите не меньше трёх знаков");

    // System messages about friends
    public static readonly Phrase PlayerIsOnline = new("player {0} is now ONLINE", "Игрок {0} теперь в сети");
    public static readonly Phrase PlayerIsBusy = new("player {0} is now BUSY", "Игрок {0} сейчас в бою");
    public static readonly Phrase PlayerIsOffline = new("player {0} is now OFFLINE", "Игрок {0} больше не в сети");

    // System messages about chat rules. {0} is a date in ChatBannedUntil, and a forbidden word in ForbiddenText.
    public static readonly Phrase ChatBannedUntil = new("you can't use the chat until {0}", "Чат закрыт для вас до {0}");
    public static readonly Phrase ChatBannedNow = new("you can't use the chat at the moment", "Сейчас чат для вас закрыт");
    public static readonly Phrase RepetitionWarning = new("please don't repeat yourself: message not sent", "Пожалуйста, не повторяйтесь: сообщение не отправлено");
    public static readonly Phrase LastRepetitionWarning = new("message not sent: repeat yourself again, and you'll be banned from chat and platoons for three days", "Сообщение не отправлено: ещё один повтор, и вы на три дня потеряете доступ к чату и взводам");
    public static readonly Phrase BadLanguageWarning = new("please mind your language: message not sent", "Пожалуйста, без грубостей: сообщение не отправлено");
    public static readonly Phrase TypeMessageFirst = new("please type a message first", "Сначала напишите сообщение");
    public static readonly Phrase MessageNotSent = new("not sent", "не отправлено");
    public static readonly Phrase ForbiddenText = new("this message can't be sent: please remove {0}", "Сообщение нельзя отправить: уберите {0}");

    // System messages about private chats
    public static readonly Phrase ChatInvitation = new("player {0} invited you to private chat", "{0} зовёт вас в личный чат");
    public static readonly Phrase WaitingForChat = new("waiting for player {0} to accept your request", "Ждём ответа от {0}");
    public static readonly Phrase ChatOpened = new("you are now in a private chat with player {0}", "Открыт личный чат с игроком {0}");
    public static readonly Phrase PlayerAcceptedChat = new("player {0} accepted your request to private chat", "{0} принимает приглашение в личный чат");
    public static readonly Phrase PlayerLeftChat = new("player {0} has left this private chat", "{0} покидает чат");
    public static readonly Phrase PlayerDeclined = new("player {0} has declined", "{0} отклоняет приглашение");
    public static readonly Phrase PlayerIsAway = new("player {0} is BUSY or OFFLINE: you can leave a message here", "Игрок {0} занят или не в сети: оставьте сообщение здесь");
    public static readonly Phrase SentAsNotification = new("player is BUSY or OFFLINE: your message was sent to their inbox", "Игрок занят или не в сети: сообщение отправлено ему во входящие");

    // System messages about platoons
    public static readonly Phrase InvitedToPlatoon = new("player {0} invited you to platoon", "{0} зовёт вас во взвод");
    public static readonly Phrase PlatoonFormed = new("you are now in a platoon with player {0}", "Вы теперь в одном взводе с игроком {0}");
    public static readonly Phrase PlayerAcceptedPlatoon = new("player {0} accepted your request to platoon", "{0} принимает приглашение во взвод");
    public static readonly Phrase AlreadyInPlatoon = new("you are already in a platoon with player {0}", "Вы уже во взводе с игроком {0}");
    public static readonly Phrase PlayerLeftPlatoon = new("player {0} has left this platoon", "{0} покидает взвод");
    public static readonly Phrase PlatoonRequestIgnored = new("player {0} has not accepted your request to platoon", "{0} не отвечает на приглашение во взвод");
    public static readonly Phrase PlayerInOtherPlatoon = new("player {0} joined another platoon", "{0} уже в другом взводе");
    public static readonly Phrase PlayerAlreadyInvited = new("player {0} is already invited", "Игрока {0} уже пригласили");
    public static readonly Phrase VersionOrEraMismatch = new("player had different version or era", "У игрока другая версия игры или эпоха");
    public static readonly Phrase TeammateIsReady = new("player {0} is READY", "Игрок {0} готов");
    public static readonly Phrase TeammateIsNotReady = new("player {0} is NOT READY", "Игрок {0} не готов");
    public static readonly Phrase PlatoonIsReady = new("your platoon is ready to start", "Взвод готов к бою");
    public static readonly Phrase WaitingForReady = new("waiting for player {0} to tap READY button", "Ждём, когда {0} нажмёт «Я готов»");
    public static readonly Phrase WaitingForPlay = new("waiting for player {0} to tap PLAY button", "Ждём, когда {0} нажмёт «В бой»");
    public static readonly Phrase LeavePlatoonFirst = new("leave your platoon first to invite player {0}", "Чтобы позвать игрока {0}, сначала выйдите из взвода");
    public static readonly Phrase WaitingForTeammate = new("waiting for your platoon-mate to rejoin", "Ждём возвращения напарника");
    public static readonly Phrase PlayerIsUnavailable = new("player {0} is BUSY or OFFLINE", "Игрок {0} занят или не в сети");
    public static readonly Phrase PlatoonIsStarting = new("STARTING YOUR PLATOON, PLEASE WAIT...", "ВЗВОД ИДЁТ В БОЙ, ПОДОЖДИТЕ...");
    public static readonly Phrase DifferentEras = new("players can not have different eras", "Во взводе нужны машины одной эпохи");
    public static readonly Phrase PlatoonJoinFailed = new("couldn't join the battle: please try again", "Не удалось попасть в бой: попробуйте ещё раз");
}
