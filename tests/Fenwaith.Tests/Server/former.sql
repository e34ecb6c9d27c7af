-- The database of a server of the previous version: its first 26 schema changes, passwords encrypted with its key, and a clan without members.
PRAGMA foreign_keys=OFF;
BEGIN TRANSACTION;
CREATE TABLE schema_change (number INTEGER PRIMARY KEY);
INSERT INTO schema_change VALUES(26);
CREATE TABLE account (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    nick TEXT NOT NULL,
    nick_key TEXT NOT NULL UNIQUE,
    password TEXT NOT NULL,
    mail TEXT NOT NULL DEFAULT '',
    social_kind INTEGER NOT NULL DEFAULT 0,
    social_id TEXT,
    social_name TEXT NOT NULL DEFAULT '',
    banned INTEGER NOT NULL DEFAULT 0,
    ban_reason TEXT NOT NULL DEFAULT '',
    chat_banned INTEGER NOT NULL DEFAULT 0,
    is_moderator INTEGER NOT NULL DEFAULT 0,
    free_nick_used INTEGER NOT NULL DEFAULT 0,
    synced INTEGER NOT NULL DEFAULT 0,
    last_seen BIGINT NOT NULL DEFAULT 0,
    wrong_passwords INTEGER NOT NULL DEFAULT 0,
    wrong_password_at BIGINT NOT NULL DEFAULT 0, device TEXT NOT NULL DEFAULT '', clan_id BIGINT NOT NULL DEFAULT 0, clan_role INTEGER NOT NULL DEFAULT 0, clan_left_at BIGINT NOT NULL DEFAULT 0,
    UNIQUE (social_kind, social_id)
);
INSERT INTO account VALUES(1,'Ann','ANN','zP74Sb4UMizw79ouMw6iy8pqy4DNA2INZIOMe0tYS0OSxJfu','ann@example.org',0,NULL,'',0,'',0,0,0,1,1798094693,0,0,'',1,2,0);
INSERT INTO account VALUES(2,'Bob','BOB','vJ4yvq9C5lEyn+Hc10/m2ocFVjrZwPjMuNn0E9GH6NOG5Fjj','bob@example.org',0,NULL,'',0,'',0,0,0,1,1798094693,0,0,'',1,1,0);
INSERT INTO account VALUES(3,'Eve','EVE','zm/KKquMc9aM8KJyg2Cm7ucVuvz2LJou9kJ0HjdjWGh8J5bH','eve@example.org',0,NULL,'',0,'',0,0,0,1,1798094693,0,0,'',15,2,0);
CREATE TABLE profile (
    account_id BIGINT PRIMARY KEY REFERENCES account (id),
    body TEXT NOT NULL,
    rank_points INTEGER NOT NULL,
    changed_at BIGINT NOT NULL
, experience INTEGER NOT NULL DEFAULT 0, things INTEGER NOT NULL DEFAULT 0, upgrades INTEGER NOT NULL DEFAULT 0, gold INTEGER NOT NULL DEFAULT 0, kept TEXT NOT NULL DEFAULT '{}');
INSERT INTO profile VALUES(1,'{"pnk":"Ann","unsi":"1500000","uesa":"900","10206uiP":"1"}',0,1798094693,900,1,0,0,'{}');
INSERT INTO profile VALUES(2,'{"pnk":"Bob","unsi":"1500000","uesa":"900","10206uiP":"1"}',0,1798094693,900,1,0,0,'{}');
INSERT INTO profile VALUES(3,'{"pnk":"Eve","unsi":"1500000","uesa":"900","10206uiP":"1"}',0,1798094693,900,1,0,0,'{}');
CREATE TABLE event (id INTEGER PRIMARY KEY AUTOINCREMENT, time BIGINT NOT NULL, account_id BIGINT, script TEXT NOT NULL, body TEXT NOT NULL);
CREATE TABLE setting (scope TEXT NOT NULL, name TEXT NOT NULL, value TEXT NOT NULL, PRIMARY KEY (scope, name));
CREATE TABLE store_order (
    market INTEGER NOT NULL,
    id TEXT NOT NULL,
    account_id BIGINT NOT NULL REFERENCES account (id),
    product TEXT NOT NULL,
    time BIGINT NOT NULL,
    PRIMARY KEY (market, id)
);
CREATE TABLE former_nick (nick_key TEXT PRIMARY KEY, account_id BIGINT NOT NULL REFERENCES account (id));
CREATE TABLE message (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    time BIGINT NOT NULL,
    kind TEXT NOT NULL,
    code TEXT NOT NULL,
    from_id BIGINT NOT NULL REFERENCES account (id),
    to_id BIGINT NOT NULL,
    text TEXT NOT NULL,
    extra TEXT NOT NULL,
    is_read INTEGER NOT NULL DEFAULT 0,
    is_viewed INTEGER NOT NULL DEFAULT 0,
    is_deleted INTEGER NOT NULL DEFAULT 0
);
INSERT INTO message VALUES(1,1798094693,'Note','5',1,2,'Clan Iron Wolves has sent you the invitation to join','',0,0,0);
CREATE TABLE clan (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    name TEXT NOT NULL,
    name_key TEXT NOT NULL UNIQUE,
    tag TEXT NOT NULL,
    tag_key TEXT NOT NULL UNIQUE,
    star INTEGER NOT NULL DEFAULT 0,
    wins INTEGER NOT NULL DEFAULT 0,
    draws INTEGER NOT NULL DEFAULT 0,
    forfeits INTEGER NOT NULL DEFAULT 0,
    defeats INTEGER NOT NULL DEFAULT 0,
    kills INTEGER NOT NULL DEFAULT 0,
    damage BIGINT NOT NULL DEFAULT 0,
    points INTEGER NOT NULL DEFAULT 0
);
INSERT INTO clan VALUES(1,'Iron Wolves','IRON WOLVES','IW','IW',0,0,0,0,0,0,0,0);
INSERT INTO clan VALUES(2,'Foxes0','FOXES0','0','0',0,0,0,0,0,0,0,0);
INSERT INTO clan VALUES(15,'Foxes13','FOXES13','13','13',0,0,0,0,0,0,0,0);
CREATE TABLE clan_war (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    challenger_id BIGINT NOT NULL,
    invited_id BIGINT NOT NULL,
    starts_at BIGINT NOT NULL,
    room TEXT NOT NULL UNIQUE,
    era TEXT NOT NULL,
    map INTEGER NOT NULL,
    status TEXT NOT NULL,
    challenger_report TEXT NOT NULL DEFAULT '',
    invited_report TEXT NOT NULL DEFAULT '',
    reported_at BIGINT NOT NULL DEFAULT 0
);
DELETE FROM sqlite_sequence;
INSERT INTO sqlite_sequence VALUES('account',3);
INSERT INTO sqlite_sequence VALUES('clan',15);
INSERT INTO sqlite_sequence VALUES('message',1);
CREATE INDEX profile_by_rank ON profile (rank_points);
CREATE INDEX event_by_time ON event (time);
CREATE INDEX message_by_receiver ON message (kind, to_id, id);
CREATE INDEX message_by_time ON message (time);
CREATE INDEX account_by_clan ON account (clan_id);
CREATE INDEX clan_by_points ON clan (points);
CREATE INDEX clan_war_by_challenger ON clan_war (challenger_id, starts_at);
CREATE INDEX clan_war_by_invited ON clan_war (invited_id, starts_at);
COMMIT;
