namespace Fenwaith.Game;

// Text about chats, friends and requests. {0} usually stands for a player's name.
public static partial class UiText
{
    public static readonly Phrase Messages        = new("Messages",                   "Сообщения");
    public static readonly Phrase Public          = new("Public",                     "Общий");
    public static readonly Phrase Private         = new("Private",                    "Личный");
    public static readonly Phrase Platoon         = new("Platoon",                    "Взвод");
    public static readonly Phrase Inbox           = new("Inbox",                      "Входящие");
    public static readonly Phrase WriteMessage    = new("Write a message",            "Напишите сообщение");
    public static readonly Phrase FindPlayer      = new("Find a player",              "Найти игрока");
    public static readonly Phrase Friends         = new("Friends",                    "Друзья");
    public static readonly Phrase Blocked         = new("Blocked",                    "Блок");
    public static readonly Phrase Conversations   = new("Conversations",              "Беседы");
    public static readonly Phrase InBattle        = new("In battle",                  "В бою");
    public static readonly Phrase NewMessages     = new("New",                        "Новое");
    public static readonly Phrase FriendInvitesYou = new("Invites you",               "Зовёт вас");
    public static readonly Phrase FriendIsInvited = new("Invited",                    "Ждём ответа");
    public static readonly Phrase IsReady         = new("Ready",                      "Готов");
    public static readonly Phrase IsNotReady      = new("Not ready",                  "Не готов");
    public static readonly Phrase FriendIsReturning = new("Coming back",              "Возвращается");

    public static readonly Phrase InviteToPlatoon = new("Invite to platoon",          "Позвать во взвод");
    public static readonly Phrase Chat            = new("Chat",                       "Беседа");
    public static readonly Phrase AddFriend       = new("Add friend",                 "В друзья");
    public static readonly Phrase RemoveFriend    = new("Remove",                     "Из друзей");
    public static readonly Phrase LeaveChat       = new("Leave",                      "Закончить");
    public static readonly Phrase Block           = new("Block",                      "В блок");
    public static readonly Phrase Unblock         = new("Unblock",                    "Снять блок");
    public static readonly Phrase IAmReady        = new("I'm ready",                  "Я готов");
    public static readonly Phrase LeavePlatoon    = new("Leave platoon",              "Выйти из взвода");
    public static readonly Phrase Join            = new("Join",                       "Вступить");
    public static readonly Phrase Accept          = new("Accept",                     "Принять");
    public static readonly Phrase Decline         = new("Decline",                    "Отклонить");
    public static readonly Phrase Delete          = new("Delete",                     "Удалить");
    public static readonly Phrase OpenChat        = new("Open chat",                  "Открыть беседу");

    public static readonly Phrase ChooseConversation = new("Choose a conversation, or start one with a friend.", "Выберите беседу или начните её с другом.");
    public static readonly Phrase PlayerInvitesToPlatoon = new("{0} invites you to a platoon",                 "{0} зовёт вас во взвод");
    public static readonly Phrase PlatoonDescription = new("You'll fight side by side in the same battles.",   "Вы будете сражаться бок о бок в одних и тех же боях.");
    public static readonly Phrase NoPlatoonYet    = new("Invite a friend, or find any player by name, and fight side by side.", "Позовите друга или найдите игрока по имени и сражайтесь бок о бок.");
    public static readonly Phrase NoFriendsYet    = new("Your friendlist is empty. Find players by name, to chat or to fight side by side.", "Список друзей пуст. Найдите игрока по имени, чтобы поговорить или вместе идти в бой.");
    public static readonly Phrase NoOtherPlayers  = new("This game runs on your own computer. To meet others, start it with the address of a server.", "Игра идёт только на вашем компьютере. Чтобы встретить других, запустите её с адресом сервера.");
    public static readonly Phrase NoBlockedPlayers = new("Your blacklist is empty. Blocked players can't write to you or invite you.", "В блоке никого нет. Игроки в блоке не могут писать вам и приглашать вас.");
    public static readonly Phrase FetchingMessages = new("Fetching your messages",    "Загружаем сообщения");
    public static readonly Phrase InboxIsEmpty    = new("Invitations, requests and news will appear here.",    "Здесь появятся приглашения, заявки и новости.");

    public static readonly Phrase Moderation      = new("Moderation",                 "Модерация");
    public static readonly Phrase PublicChat      = new("Public chat",                "Общий чат");
    public static readonly Phrase BanInChat       = new("Ban from chat",              "Закрыть доступ в чат");
    public static readonly Phrase BanOnServer     = new("Ban from the server",        "Заблокировать аккаунт");
    public static readonly Phrase Reason          = new("Reason",                     "Причина");
    public static readonly Phrase Ban             = new("Ban",                        "Заблокировать");
    public static readonly Phrase PlayerWasBanned = new("{0} was banned",             "Игрок {0} заблокирован");
    public static readonly Phrase BanFailed       = new("{0} couldn't be banned",     "Не удалось заблокировать игрока {0}");
    public static readonly Phrase ConfirmBan      = new("Ban {0}?",                   "Заблокировать игрока {0}?");
    public static readonly Phrase BanInChatEffect = new("They won't be able to write to anyone.", "Игрок никому не сможет писать.");
    public static readonly Phrase BanOnServerEffect = new("They won't be able to play with this account.", "Войти в этот аккаунт будет нельзя.");
    public static readonly Phrase ForbiddenWord   = new("Forbidden word",             "Запрещённое слово");
    public static readonly Phrase ForEveryoneOnline = new("For everyone online",      "Для всех, кто в сети");
    public static readonly Phrase Send            = new("Send",                       "Отправить");

    // System messages in the chat
    public static readonly Phrase AlreadyFriends  = new("your friendlist already contains {0}",                 "{0} уже у вас в друзьях");
    public static readonly Phrase FriendAdded     = new("user {0} added to your friendlist",                    "{0} теперь у вас в друзьях");
    public static readonly Phrase FriendListIsFull = new("your friendlist is full",                             "Список друзей полон");
    public static readonly Phrase FriendRemoved   = new("player {0} deleted from friendlist",                   "{0} больше не в друзьях");
    public static readonly Phrase AlreadyBlocked  = new("your blacklist already contains {0}",                  "{0} уже в блоке");
    public static readonly Phrase PlayerWasBlocked = new("user {0} added to your blacklist",                    "{0} теперь в блоке");
    public static readonly Phrase BlacklistIsFull = new("your blacklist is full",                               "В блоке больше нет мест");
    public static readonly Phrase PlayerWasUnblocked = new("player {0} deleted from blacklist",                 "{0} больше не в блоке");
    public static readonly Phrase UnblockFirst    = new("you have blocked player {0}: unblock first to invite",    "Игрок {0} в блоке: чтобы позвать, сначала снимите блок");
    public static readonly Phrase PlayerNotFound  = new("player not found",                                     "Игрок не найден");
    public static readonly Phrase NotInPlatoonWindow = new("not available in the platoon window",               "В окне взвода это недоступно");
    public static readonly Phrase NameTooShort    = new("please use at least 3 characters",                     "Нужно не меньше трёх знаков");

    public static readonly Phrase PlayerIsOnline  = new("player {0} is now ONLINE",                             "Игрок {0} теперь в сети");
    public static readonly Phrase PlayerIsBusy    = new("player {0} is now BUSY",                               "Игрок {0} сейчас в бою");
    public static readonly Phrase PlayerIsOffline = new("player {0} is now OFFLINE",                            "Игрок {0} больше не в сети");

    public static readonly Phrase ChatBannedUntil = new("you can't use the chat until {0}",                     "Чат закрыт для вас до {0}");
    public static readonly Phrase ChatBannedNow   = new("you can't use the chat at the moment",                 "Сейчас чат для вас закрыт");
    public static readonly Phrase RepetitionWarning = new("please don't repeat yourself: this was not sent",    "Пожалуйста, не повторяйтесь: это не отправлено");
    public static readonly Phrase LastRepetitionWarning = new("not sent: if you repeat yourself again, chat and platoons will close to you for three days", "Не отправлено: если вы повторитесь ещё раз, чат и взводы закроются для вас на три дня");
    public static readonly Phrase BadLanguageWarning = new("please mind your language: this was not sent",      "Пожалуйста, без грубостей: это не отправлено");
    public static readonly Phrase TypeMessageFirst = new("please type a message first",                         "Сначала напишите сообщение");
    public static readonly Phrase MessageNotSent  = new("not sent",                                             "не отправлено");
    public static readonly Phrase ForbiddenText   = new("this can't be sent: please leave out {0}",             "Это нельзя отправить: уберите {0}");

    public static readonly Phrase ChatInvitation  = new("player {0} invited you to private chat",               "{0} хочет поговорить с вами");
    public static readonly Phrase WaitingForChat  = new("waiting for player {0} to accept your request",        "Ждём ответа: {0}");
    public static readonly Phrase ChatOpened      = new("you are now in private chat with player {0}",          "Вы теперь беседуете с игроком {0}");
    public static readonly Phrase PlayerAcceptedChat = new("player {0} accepted your request to private chat",  "{0} принимает приглашение поговорить");
    public static readonly Phrase PlayerLeftChat  = new("player {0} has left this private chat",                "{0} покидает беседу");
    public static readonly Phrase PlayerDeclined  = new("player {0} has declined",                              "{0} отклоняет приглашение");
    public static readonly Phrase PlayerIsAway    = new("player {0} is BUSY or OFFLINE - type your message here", "Игрок {0} занят или не в сети: напишите сообщение здесь");
    public static readonly Phrase SentAsNotification = new("player is BUSY or OFFLINE - your message will be sent as a notification", "Игрок занят или не в сети: сообщение придёт ему во входящие");

    public static readonly Phrase InvitedToPlatoon = new("player {0} invited you to platoon",                   "{0} зовёт вас во взвод");
    public static readonly Phrase PlatoonFormed   = new("you are now in a platoon with player {0}",             "Вы теперь в одном взводе с игроком {0}");
    public static readonly Phrase PlayerAcceptedPlatoon = new("player {0} accepted your request to platoon",    "{0} принимает приглашение во взвод");
    public static readonly Phrase AlreadyInPlatoon = new("you are already in a platoon with player {0}",        "Вы уже во взводе с игроком {0}");
    public static readonly Phrase PlayerLeftPlatoon = new("player {0} has left this platoon",                   "{0} покидает взвод");
    public static readonly Phrase PlatoonRequestIgnored = new("player {0} has not accepted your request to platoon", "{0} не отвечает на приглашение во взвод");
    public static readonly Phrase PlayerInOtherPlatoon = new("player {0} joined another platoon",               "{0} уже в другом взводе");
    public static readonly Phrase PlayerAlreadyInvited = new("player {0} is already invited",                   "Игрока {0} уже пригласили");
    public static readonly Phrase VersionOrEraMismatch = new("player had different version or era",             "У игрока другая версия игры или эпоха");
    public static readonly Phrase TeammateIsReady = new("player {0} is READY",                                  "Игрок {0} готов");
    public static readonly Phrase TeammateIsNotReady = new("player {0} is NOT READY",                           "Игрок {0} не готов");
    public static readonly Phrase PlatoonIsReady  = new("your platoon is ready to start",                       "Взвод готов к бою");
    public static readonly Phrase WaitingForReady = new("waiting for player {0} to tap READY button",           "Ждём, когда {0} нажмёт «Я готов»");
    public static readonly Phrase WaitingForPlay  = new("waiting for player {0} to tap PLAY button",            "Ждём, когда {0} нажмёт «В бой»");
    public static readonly Phrase LeavePlatoonFirst = new("leave your platoon first to invite player {0}",      "Чтобы позвать игрока {0}, сначала выйдите из взвода");
    public static readonly Phrase WaitingForTeammate = new("waiting for your platoon-mate to rejoin",           "Ждём возвращения напарника");
    public static readonly Phrase PlayerIsUnavailable = new("player {0} is BUSY or OFFLINE",                    "Игрок {0} занят или не в сети");
    public static readonly Phrase PlatoonIsStarting = new("STARTING YOUR PLATOON, PLEASE WAIT...",              "ВЗВОД ВЫХОДИТ, ПОДОЖДИТЕ...");
    public static readonly Phrase DifferentEras   = new("players can not have different eras",                  "Во взводе нужны машины одной эпохи");
    public static readonly Phrase PlatoonJoinFailed = new("couldn't reach the battle: please try again",        "Не удалось попасть в бой: попробуйте ещё раз");
}
