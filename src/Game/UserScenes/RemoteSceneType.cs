namespace Game.UserScenes;

/// <summary>Where a place that can be downloaded is offered to players.</summary>
public enum RemoteSceneType { Map, City, Festival, Other, DiyHouse }
