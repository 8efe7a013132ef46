namespace Game.UserScenes;

/// <summary>Where players find a place that they can get.</summary>
public enum RemoteSceneType { Map, City, Festival, Other, DiyHouse }
